using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The pitch: a ball that leaves it comes back to its spot.</summary>
public sealed class SimpleFootballReset : Component
{
    public SimpleFootballField? footballField { get; set; }

    protected override void OnTriggerExited(Collider other)
    {
        if (other.SceneObject.Tag == SimpleFootballGoal.Football)
        {
            footballField?.ResetBall(other.AttachedBody);
        }
    }
}
