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

    /// <summary>From content files: spring, damper, target position.</summary>
    public static SuspensionSpring Parse(string text, IFormatProvider format) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var spring, var damper, var target]
            ? new SuspensionSpring(float.Parse(spring, format), float.Parse(damper, format), float.Parse(target, format))
            : throw new FormatException("A suspension spring has three numbers.");
}
