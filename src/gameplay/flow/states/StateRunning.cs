using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The player drives.</summary>
public abstract class StateRunning : BaseState
{
    public override void DoStateEnter(int lastState, int curState, long endTimestamp)
    {
        base.DoStateEnter(lastState, curState, endTimestamp);
        PlayUnlessOn(ExploreMusic);
        switch ((GameState)lastState)
        {
            case GameState.Waiting:
                Begin(endTimestamp).Forget();
                break;
            case GameState.Loading:
                Kernel.Log.Error("PlayManager 网络卡顿导致直接从Loading->Running");
                Enter(endTimestamp).Forget();
                break;
            case GameState.Undefined:
                Enter(endTimestamp).Forget();
                break;
        }
    }

    private async GameTask Begin(long endTimestamp)
    {
        CancellationToken token = StayToken;
        await play.OnRaceBegins();
        token.ThrowIfCancellationRequested();
        Kernel.Event.Invoke(EventName.HIDE_TIMELINE_CAR_LOADING_WAITING);
        if (play.triggerWaiting)
        {
            await GameTask.Until(() => play.waitingFinish, token);
        }

        Screens.CloseChoices();
        Screens.ShowDisplay(endTimestamp);
        Screens.ShowControls(isWatcherMode: false);
    }

    /// <summary>The player comes into a race that is under way.</summary>
    private async GameTask Enter(long endTimestamp)
    {
        CancellationToken token = StayToken;
        Kernel.Event.Invoke(EventName.HIDE_TIMELINE_CAR_LOADING_WAITING);
        Screens.CloseChoices();
        Screens.ShowDisplay(endTimestamp);
        await GameTask.Until(() => data.MyData is not null, token);
        Screens.ShowControls(isWatcherMode: data.MyData!.IsOut());
    }
}
