using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>One way in which a loose panel may hang on.</summary>
[ContentRecord]
public struct PartJoint
{
    /// <summary>In the part's own space.</summary>
    public Vector3 hingeAnchor;

    public Vector3 hingeAxis;
    public bool useLimits;

    // Degrees.
    public float minLimit;
    public float maxLimit;
    public float bounciness;
    public bool useSpring;
    public float springTargetPosition;
    public float springForce;
    public float springDamper;

    /// <summary>The wind changes the spring, and tears the part off after a while.</summary>
    public bool UseDetachSpeed;

    public float springTargetPositionMaxSpeed;
    public float springForceMaxSpeed;

    /// <summary>m/s.</summary>
    public float maxDetachSpeed;

    /// <summary>The way to drive that tears it off: 1 forward, -1 backward.</summary>
    public int carDirection;

    /// <summary>Seconds.</summary>
    public float DetachTime;
}
