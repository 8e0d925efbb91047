using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The world loads, then the player chooses a car and where to begin.</summary>
public abstract class StateLoading : BaseState
{
    /// <summary>The first car is also what everybody has who has not chosen yet.</summary>
    internal const int NotChosenCar = 1001;

    private const int SecondsOfFlight = 2;

    /// <summary>A start for all follows, which the camera introduces.</summary>
    protected virtual bool EndsWithRace => true;

    public override void DoStateEnter(int lastState, int curState, long endTimestamp)
    {
        base.DoStateEnter(lastState, curState, endTimestamp);
        PlayUnlessOn(ExploreMusic);
        if (lastState == (int)GameState.Undefined)
        {
            OnLoadingOrReconnectLoading(endTimestamp);
        }

        if (EndsWithRace && lastState != curState)
        {
            WatchCountDown().Forget();
        }
    }

    protected bool HasCar() => data.MyData is { } self && self.CarId is not (0 or NotChosenCar);

    protected virtual void OnLoadingOrReconnectLoading(long stateEndTimestamp)
    {
        BornInfoModelData? areas = data.bornData;
        Screens.ShowDisplay(stateEndTimestamp);
        Screens.ShowControls(isWatcherMode: false);
        if (HasCar() && areas?.HasSelfSelectedBornPos() == true)
        {
            return;
        }

        Screens.AskForStart(stateEndTimestamp, areas);
        if (!HasCar())
        {
            Screens.AskForCar(stateEndTimestamp, areas);
        }
    }

    /// <summary>Two seconds before the end the camera begins to circle, but not behind the loading picture, and never in the race.</summary>
    private async GameTask WatchCountDown()
    {
        CancellationToken token = StayToken;
        await GameTask.Until(() => TimeUtil.GetServerTimestamp() >= _stateEndTimestamp - (SecondsOfFlight * 1000) && !Screens.IsLoading(), token);
        Kernel.Event.Invoke(EventName.SHOW_TIMELINE_CAR_LOADING_WAITING);
    }
}
