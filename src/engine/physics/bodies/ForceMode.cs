namespace Tovan.Engine.Physics;

/// <summary>How a push on a body is measured.</summary>
public enum ForceMode
{
    /// <summary>Newtons (newton metres for torque), acting during the next step.</summary>
    Force,

    /// <summary>m/s² (rad/s²) during the next step, whatever the mass and inertia.</summary>
    Acceleration,

    /// <summary>Newton seconds, at once.</summary>
    Impulse,

    /// <summary>m/s (rad/s), at once, whatever the mass and inertia.</summary>
    VelocityChange,
}
