using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Activity;
using VantorraV2.Http.PeripheralSystem.Activity;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Rewards for coming back: a calendar with something for each day.</summary>
public sealed class ActivityModule : BaseSubModule
{
    // A day's reward.
    internal const int Later = 1;
    internal const int Waits = 2;
    internal const int Collected = 3;
    internal const int Missed = 4;
    internal const int CanBeMadeUp = 5;

    private const long SoonestRefreshMs = 500;
    private const double SecondsBetweenRefreshes = 20;

    private ITimeTicket? _update;
    private double lastReqTime = -100;
    private bool _isAsking;

    /// <summary>The server's clock goes on with this one, also while the machine sleeps.</summary>
    private long _serverAheadMs;

    /// <summary>Rewards taken: a calendar that was asked for before the last one is out of date.</summary>
    private int _taken;

    public bool isLoginToFetchAvailableActivity;

    public List<ActivityDescInfo> ActivityList { get; } = [];

    /// <summary>The calendar; null as long as there is none.</summary>
    public SignInActivityInfo? signInActivityInfoModelData { get; private set; }

    public long signInActivityInfoZeroTimestampMs { get; private set; }

    public bool HasSignCalendar => signInActivityInfoModelData is not null;

    /// <summary>When the next day opens, on the calendar.</summary>
    public long NextDayMs => signInActivityInfoZeroTimestampMs + (signInActivityInfoModelData?.UnlockTimeMs ?? 0);

    public long GetServerTimestamp() => TimeUtil.GetTimeStamp() + _serverAheadMs;

    private IEnumerable<SignInData> Days => signInActivityInfoModelData?.SignInDatas ?? [];

    public override string GetModuleName() => nameof(ActivityModule);

    public override GameTask<TvException?> Initialize(ICore core)
    {
        _update = Kernel.TimeMachine.RegisterUpdate(RefreshActivityData);
        return base.Initialize(core);
    }

    public override void Shut(ICore core)
    {
        _update?.Dispose();
        base.Shut(core);
    }

    public override void OnLogout()
    {
        ActivityList.Clear();
        signInActivityInfoModelData = null;
        signInActivityInfoZeroTimestampMs = 0;
    }

    /// <summary>Calls back also when the list cannot be had: the hall opens without it.</summary>
    public void FetchAvailableActivityList(Action? done) =>
        ActivityDataManager.Inst.ReqFetchAvailableActivityList(
            new FetchAvailableActivityListCs(),
            reply =>
            {
                ActivityList.Clear();
                ActivityList.AddRange(reply.ActivityList);
                if (ActivityList.Count == 0)
                {
                    ReqSignActivity(null, true);
                }

                done?.Invoke();
            },
            (_, _, _) => done?.Invoke());

    /// <summary>Once after each sign-in, as soon as the hall shows.</summary>
    public void DoAvailableActivitys()
    {
        if (isLoginToFetchAvailableActivity && ActivityList.Count > 0)
        {
            ReqSignActivity(null, true);
        }

        isLoginToFetchAvailableActivity = false;
    }

    public void ReqSignActivity(Action? callback, bool isFetchAvailableActivityOnLogin)
    {
        int taken = _taken;
        ActivityDataManager.Inst.ReqFetchSignInActivityInfo(new FetchSignInActivityInfoCs(), reply =>
        {
            _serverAheadMs = reply.ServerTimestampMs - TimeUtil.GetTimeStamp();
            if (taken == _taken)
            {
                signInActivityInfoZeroTimestampMs = reply.ZeroTimestampMs;

                // No calendar is on at times.
                signInActivityInfoModelData = reply.ActivityInfo;
            }

            callback?.Invoke();
            ShowRedPoint();
        });
    }

    /// <summary>One at a time: a second press would ask for the same day twice.</summary>
    public void ReqSignIn(int id, int index, Action? OnSuc)
    {
        if (_isAsking)
        {
            return;
        }

        _isAsking = true;
        ActivityDataManager.Inst.ReqSignIn(
            new SignInCs { Id = id, Index = index },
            reply =>
            {
                _isAsking = false;
                _taken++;
                signInActivityInfoModelData = reply.ActivityInfo ?? signInActivityInfoModelData;
                OnSuc?.Invoke();
                Kernel.Event.Invoke(UIEventName.OnGetSignReward);
                ShowRedPoint();
            },
            (_, _, _) => _isAsking = false);
    }

    /// <summary>Only the first day has been taken.</summary>
    public bool CheckIsFirstDaySign() => Days.Count(static day => day.Status != Later) == 1;

    public bool CheckGetAllSignReward() => Days.All(static day => day.Status == Collected);

    public bool CheckHaveSignReward() => Days.Any(static day => day.Status == Waits);

    /// <summary>Nobody is asked in a match.</summary>
    public bool CheckSignReward() => GamingPeripheralSystem.Instance.GetCurrentState() is not InGameModule && ShowHallPanel_BtnSign_RedPoint();

    public bool ShowHallPanel_BtnSign_RedPoint() => Days.Any(static day => day.Status is Waits or CanBeMadeUp);

    private void ShowRedPoint() =>
        GamingPeripheralSystem.Instance.GetModule<RedPointModule>()?.SetRedPointShow(RedPointKey.HallPanel_BtnSign, ShowHallPanel_BtnSign_RedPoint());

    /// <summary>A new day opens while the player is here, or while his machine sleeps.</summary>
    private void RefreshActivityData(float deltaTime)
    {
        if (signInActivityInfoZeroTimestampMs <= 0 || !HasSignCalendar)
        {
            return;
        }

        if (GetServerTimestamp() - NextDayMs > SoonestRefreshMs && Clock.RealTime - lastReqTime > SecondsBetweenRefreshes)
        {
            lastReqTime = Clock.RealTime;
            long day = NextDayMs;
            ReqSignActivity(
                () =>
                {
                    if (NextDayMs != day)
                    {
                        Kernel.Event.Invoke(UIEventName.NewDay);
                    }
                },
                false);
        }
    }
}
