using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Approaches that take the same way at every frame rate.</summary>
internal static class Smoothing
{
    /// <summary>The share of the way that a rate per second covers in this time.</summary>
    public static float Part(float rate, float seconds) => rate <= 0 ? 0 : 1 - MathF.Exp(-rate * seconds);

    /// <summary>Follows something that meanwhile moved on evenly.</summary>
    /// <remarks>Without its motion a slow frame would lag behind less than several quick ones.</remarks>
    public static float Follow(float value, float from, float to, float rate, float seconds)
    {
        float way = rate * seconds;
        if (way < 1e-4f)
        {
            return value;
        }

        float lag = (to - from) / way;
        return to - lag + ((value - from + lag) * MathF.Exp(-way));
    }

    public static Vector3 Follow(Vector3 value, Vector3 from, Vector3 to, float rate, float seconds) => new(
        Follow(value.X, from.X, to.X, rate, seconds),
        Follow(value.Y, from.Y, to.Y, rate, seconds),
        Follow(value.Z, from.Z, to.Z, rate, seconds));

    /// <summary>The same in degrees, along the shorter way.</summary>
    public static float FollowAngle(float value, float from, float to, float rate, float seconds)
    {
        from = value + MathEx.DeltaAngle(value, from);
        return Follow(value, from, from + MathEx.DeltaAngle(from, to), rate, seconds);
    }
}
