using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Turns a pointer on the screen whose picture does not point upwards.</summary>
public sealed class WaypointUIRotation : Component
{
    /// <summary>Degrees, counter-clockwise.</summary>
    public float RotationOffset { get; set; }

    public void ApplyRotation(float angle) => Transform.LocalRotation = Rotations.FromEuler(0, 0, RotationOffset + angle);
}
