namespace Tovan.Vantorra.GamePlay.SoloFast;

/// <summary>Only the car is chosen; where to begin is given.</summary>
public sealed class StateLoading : GamePlay.StateLoading
{
    protected override void OnLoadingOrReconnectLoading(long stateEndTimestamp)
    {
        Screens.ShowDisplay(stateEndTimestamp);
        Screens.ShowControls(isWatcherMode: false);
        if (!HasCar())
        {
            Screens.AskForCar(stateEndTimestamp, data.bornData);
        }
    }
}
