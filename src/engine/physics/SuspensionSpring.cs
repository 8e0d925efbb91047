namespace Tovan.Engine.Physics;

/// <summary>What holds a wheel down and the car up.</summary>
public struct SuspensionSpring(float spring, float damper, float targetPosition)
{
    /// <summary>N/m.</summary>
    public float Spring = spring;

    /// <summary>N·s/m.</summary>
    public float Damper = damper;

    /// <summary>Where the wheel rests within its travel: 0 fully compressed, 1 fully extended.</summary>
    public float TargetPosition = targetPosition;
}
