using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The old car leaves to the left, the new one comes from the right; what is written changes while neither is seen.</summary>
public sealed class FreeRoamSelectCarAniManager : Component
{
    /// <summary>The row of cars has come in.</summary>
    public event Action? ListShown;

    public void ShowBGAni_In() => GetComponent<Animator>()?.SetTrigger("ShowAniIn");

    public void ShowBGAni_Change() => GetComponent<Animator>()?.SetTrigger("ShowAniChange");

    [CalledByClip("ShowAni")]
    public void OnNeedChangeCarInfo() => Kernel.Event.Invoke(EventName.NEED_CHANGE_CAR_INFO);

    [CalledByClip("ShowAniIn")]
    public void OnListShown() => ListShown?.Invoke();
}
