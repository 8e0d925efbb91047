using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>Where and how a wheel touches the ground.</summary>
public struct WheelHit
{
    public Vector3 Point;

    public Vector3 Normal;

    /// <summary>Along the ground, the way the wheel points.</summary>
    public Vector3 ForwardDirection;

    /// <summary>Along the ground, to the wheel's right.</summary>
    public Vector3 SidewaysDirection;

    /// <summary>Newtons with which the tyre presses on the ground.</summary>
    public float Force;

    /// <summary>Positive while the tyre turns too slowly for the ground, negative while it spins.</summary>
    public float ForwardSlip;

    /// <summary>Share of a right angle between heading and motion; positive toward the wheel's right.</summary>
    public float SidewaysSlip;

    public Collider? Collider;
}
