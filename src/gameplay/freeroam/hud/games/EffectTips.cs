using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A line in the sky when something has been achieved.</summary>
internal sealed class EffectTips : RoamSection
{
    public EffectTips(GameFreeRoamPanel panel) : base(panel)
    {
        panel.EffectTips.SetActive(false);
        Voices.Add((Engine.RectTransform)panel.EffectTips.Transform, VoiceKind.Notice);
        this.Listen(UIEventName.ShowEffectTips, tip =>
        {
            panel.EffectTips.SetActive(true);
            panel.EffectTip.Value = tip;
            panel.EffectTips.SetTrigger("play");
        });
    }
}
