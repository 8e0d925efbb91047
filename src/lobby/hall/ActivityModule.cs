using VantorraV2.Activity;
using VantorraV2.Http.PeripheralSystem.Activity;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Rewards for coming back: the sign-in calendar.</summary>
public sealed class ActivityModule : BaseSubModule
{
    public bool isLoginToFetchAvailableActivity;

    public bool HasSignCalendar => false;

    public override string GetModuleName() => nameof(ActivityModule);

    /// <summary>Calls back also when the list cannot be had: the hall opens without it.</summary>
    public void FetchAvailableActivityList(Action? done) =>
        ActivityDataManager.Inst.ReqFetchAvailableActivityList(new FetchAvailableActivityListCs(), _ => done?.Invoke(), (_, _, _) => done?.Invoke());

    public bool CheckGetAllSignReward() => true;

    public bool CheckHaveSignReward() => false;
}
