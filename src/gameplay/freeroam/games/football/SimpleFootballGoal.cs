using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What counts as in.</summary>
public sealed class SimpleFootballGoal : Component
{
    /// <summary>The tag of balls.</summary>
    internal const string Football = "Football";

    public SimpleFootballField? footballField { get; set; }

    /// <summary>0 or 1.</summary>
    public int MyIndex { get; set; }

    public ParticleEmitter? particle { get; set; }

    protected override void OnTriggerEntered(Collider other)
    {
        if (other.SceneObject.Tag == Football)
        {
            footballField?.OnScored(MyIndex, other.AttachedBody, this);
            particle?.Play();
        }
    }
}
