using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <content>Who is out looks at the others.</content>
public partial class SelfPlayerView
{
    /// <summary>The maps follow the car that is watched.</summary>
    public virtual GameTask LoadMiniMapOnSetupWatchPlayer(Transform watchPlayer) => GameTask.Completed;

    private async GameTask SetupWatchPlayer()
    {
        if (CarManager.Instance is { } cars)
        {
            await cars.SwitchViewWhenOut(DestroyToken);
        }
    }
}
