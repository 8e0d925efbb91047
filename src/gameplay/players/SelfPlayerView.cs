using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The player himself.</summary>
public class SelfPlayerView : PlayerView
{
    /// <summary>The maps follow the car that is watched.</summary>
    public virtual GameTask LoadMiniMapOnSetupWatchPlayer(Transform watchPlayer) => GameTask.Completed;

    /// <summary>Turns the arrow over the car towards a goal, or hides it.</summary>
    public virtual void PointTo(Vector3? goal)
    {
    }
}
