using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>No more duels: one race of all who are left.</summary>
public abstract class StateFinal : BaseState
{
    public override void DoStateEnter(int lastState, int curState, long endTimestamp)
    {
        base.DoStateEnter(lastState, curState, endTimestamp);
        switch ((GameState)lastState)
        {
            case GameState.Running:
                Kernel.Event.Invoke(EventName.UPDATE_FINAL_STAGE_TIME, endTimestamp);
                Kernel.Event.Invoke(EventName.SHOW_CIRCLE_DISABLING_DUEL);
                break;
            case GameState.Undefined:
                // Until the race's own begins.
                PlayUnlessOn(ExploreMusic);
                Enter(endTimestamp).Forget();
                break;
        }
    }

    private async GameTask Enter(long endTimestamp)
    {
        CancellationToken token = StayToken;
        Screens.ShowDisplay(endTimestamp);
        await GameTask.Until(() => data.MyData is not null, token);
        Screens.ShowControls(isWatcherMode: data.MyData!.IsOut());
    }
}
