namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>Keeps what comes behind it back until the account has seen its first match.</summary>
public sealed class WeakGuideMatchPopEvent : HallPopEvent
{
    protected override void OnExcute() => Complete(!CustomDataManager.Inst.GetBool("MatchTip", true));
}
