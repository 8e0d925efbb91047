using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <content>Who is out looks at the others.</content>
public partial class SelfPlayerView
{
    /// <summary>What follows for who is out, until he drives again or has his place.</summary>
    protected virtual GameTask LookOn(CancellationToken token)
    {
        (PlayManager.Ins as BattlePlayManager)?.ShowPlace();
        return GameTask.Completed;
    }

    /// <summary>The player comes back into a match in which he is out already.</summary>
    private async GameTask SetupWatchPlayer()
    {
        if (CarManager.Instance is not { } cars)
        {
            return;
        }

        CancellationToken token = DestroyToken;
        await cars.Watching.SwitchViewToNext(token);
        if (cars.Watching.WatchCar is { } watched)
        {
            LoadStreamer(watched.CarTransform);
            await LoadMinimap(watched.CarTransform);
        }

        if (Fates.Current is { } fates && fates.PlaceOf(Data()) == 0)
        {
            // Without a place there is no result yet that would say it.
            await GameTask.While(new MatchScreens(_controller!).IsLoading, token);
            Kernel.Event.Invoke(GameplayEvent.SHOW_FATE, Fate.Out, 0, fates.Places);
        }

        await LookOn(token);
    }
}
