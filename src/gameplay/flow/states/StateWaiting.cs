using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Everybody stands at his start; the camera flies round the cars, then the lights count down.</summary>
public abstract class StateWaiting : BaseState
{
    private const double SecondsOfFlight = 2;

    public override void DoStateEnter(int lastState, int curState, long endTimestamp)
    {
        base.DoStateEnter(lastState, curState, endTimestamp);
        PlayFromBeginning(ExploreMusic);
        switch ((GameState)lastState)
        {
            case GameState.Undefined:
                Kernel.Event.Invoke(EventName.HIDE_TIMELINE_CAR_LOADING_WAITING);
                Screens.CloseChoices();
                Screens.CountDown();
                break;
            case GameState.Loading:
                Open(endTimestamp).Forget();
                break;
        }
    }

    private async GameTask Open(long endTimestamp)
    {
        CancellationToken token = StayToken;
        Kernel.Event.Invoke(EventName.HIDE_TIMELINE_CAR_LOADING_WAITING);
        Kernel.Event.Invoke(EventName.SHOW_TIMELINE_CAR_WAITING_RUNNING);
        play.triggerWaiting = true;
        Screens.CloseChoices();
        Screens.ShowDisplay(endTimestamp);
        Screens.CloseControls();
        play.waitingFinish = true;
        await GameTask.Delay(SecondsOfFlight, token);
        Screens.CountDown();
    }
}
