using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>Who is out looks at the others, with his place before him.</summary>
public sealed class SelfPlayerView : GamePlay.SelfPlayerView
{
    public override async GameTask OnPlayerOut()
    {
        await base.OnPlayerOut();
        if (CarManager.Instance is { } cars)
        {
            await cars.SwitchViewWhenOut(DestroyToken);
        }

        if (PlayManager.Ins is { ShowsResultWhenOut: true } play)
        {
            play.PKOver(null, null, isPlayFinishAnimation: false, isStateOver: true);
        }
    }

    /// <summary>The player's own marks follow the car that he watches.</summary>
    public override async GameTask LoadMiniMapOnSetupWatchPlayer(Transform watchPlayer)
    {
        await LoadMinimap(watchPlayer);
        await base.LoadMiniMapOnSetupWatchPlayer(watchPlayer);
    }
}
