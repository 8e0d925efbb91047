/*
 * Turns the player's car crossing a trigger into calls on the raceway field. The configured
 * actions run in array order within the one crossing, and the field answers whether a start or an
 * end took effect; only then do the particles play.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A line across the raceway.</summary>
public sealed class RacewayActionPoint : Component
{
    private ParticleEmitter[]? _particles;

    public RacewayField? Field { get; set; }

    /// <summary>One after the other.</summary>
    public RacewayAction[] Actions { get; set; } = [];

    /// <summary>It counts only for those who drive forward.</summary>
    public bool CheckDirection { get; set; }

    protected override void OnTriggerEntered(Collider other)
    {
        // The dot product is positive only when the car moves along the line's forward axis, so a
        // car standing still is turned away too.
        if (!Field || SelfCarGameTrigger.HullOfSelf(other) is not { } car || (CheckDirection && Vector3.Dot(Transform.Forward, car.Velocity) <= 0))
        {
            return;
        }

        foreach (RacewayAction action in Actions)
        {
            switch (action)
            {
                case RacewayAction.ShowUI:
                    Field.ShowUI();
                    break;
                case RacewayAction.CirclePlay:
                    Field.CirclePlay();
                    break;
                default:
                    // Only StartPlay and EndPlay get here.
                    PlayPartycle(action == RacewayAction.StartPlay ? Field.StartPlay() : Field.EndPlay());
                    break;
            }
        }
    }

    private void PlayPartycle(bool isSuccess)
    {
        if (isSuccess)
        {
            // The emitters are looked up at the first success and kept.
            Array.ForEach(_particles ??= SceneObject.GetComponentsInChildren<ParticleEmitter>(), static effect => effect.Play());
        }
    }
}
