using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Minimap;

namespace Tovan.Vantorra.GamePlay;

/// <content>Who is out looks at the others.</content>
public partial class SelfPlayerView
{
    /// <summary>The maps follow the car that is watched.</summary>
    public virtual GameTask LoadMiniMapOnSetupWatchPlayer(Transform watchPlayer)
    {
        MatchMaps.Show(watchPlayer);
        return GameTask.Completed;
    }

    /// <summary>The player comes back into a match in which he is out already.</summary>
    private async GameTask SetupWatchPlayer()
    {
        if (CarManager.Instance is not { } cars)
        {
            return;
        }

        await cars.SwitchViewToNext(DestroyToken);
        if (cars.WatchCar is { } watched)
        {
            LoadStreamer(watched.CarTransform);
            await LoadMiniMapOnSetupWatchPlayer(watched.CarTransform);
        }
        else
        {
            (PlayManager.Ins as BattlePlayManager)?.ShowPlace();
        }
    }
}
