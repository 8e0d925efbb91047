using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Lets a thing hover, sway and turn.</summary>
public sealed class SinPosition : Component
{
    private Vector3 startPos;
    private float Postimer;
    private float RotAngletimer;
    private float RotPretimer;

    public float PosSpeed { get; set; } = 1;

    /// <summary>Metres to each side of the middle.</summary>
    public Vector3 PosHeight { get; set; }

    public float RotPreSpeed { get; set; } = 1;

    /// <summary>Degrees a second of a steady turn.</summary>
    public Vector3 RotationPre { get; set; }

    public float RotAngleSpeed { get; set; } = 1;

    /// <summary>Degrees to each side.</summary>
    public Vector3 RotationAngle { get; set; }

    protected override void OnStarted() => startPos = Transform.LocalPosition;

    protected override void OnFrame()
    {
        float dt = Clock.DeltaTime;
        Postimer += dt * PosSpeed;
        RotAngletimer += dt * RotAngleSpeed;
        RotPretimer += dt * RotPreSpeed;
        Transform.SetLocalPose(
            startPos + (PosHeight * MathF.Sin(Postimer)),
            Rotations.FromEuler(RotationAngle * MathF.Sin(RotAngletimer)) * Rotations.FromEuler(RotationPre * RotPretimer));
    }
}
