using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A line in the sky when something has been achieved.</summary>
internal sealed class EffectTips : RoamSection
{
    public EffectTips(GameFreeRoamPanel panel) : base(panel, "Content/EffectTips")
    {
        Text text = Find<Text>("TovanText");
        Animator animator = Root.GetComponent<Animator>()!;
        Root.SceneObject.SetActive(false);
        this.Listen<string>(UIEventName.ShowEffectTips, tip =>
        {
            Root.SceneObject.SetActive(true);
            text.Value = tip;
            animator.SetTrigger("play");
        });
    }
}
