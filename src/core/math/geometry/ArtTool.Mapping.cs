using System.Numerics;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>Maps a value from one range onto another. A locked end holds it, beyond an open end the line goes on.</summary>
    public static float MappingValue(float f, Vector2 definitionDomain, Vector2 valueRegion, Vector2Bool lockBoundary) =>
        MappingValueNull(f, definitionDomain, valueRegion, new Vector2BoolNull(lockBoundary.x, lockBoundary.y))!.Value;

    /// <summary>As <see cref="MappingValue"/>; beyond an end whose lock is not set there is no value.</summary>
    public static float? MappingValueNull(float f, in Vector2 definitionDomain, in Vector2 valueRegion, in Vector2BoolNull lockBoundary = default)
    {
        if (valueRegion.X == valueRegion.Y)
        {
            return valueRegion.X;
        }

        return ShareOfDomain(f, definitionDomain, lockBoundary) is { } share ? valueRegion.X + share * (valueRegion.Y - valueRegion.X) : null;
    }

    /// <summary>The same onto the way from one point to another.</summary>
    public static Vector2? MappingValueNull(
        float f, in Vector2 definitionDomain, in (Vector2 Item1, Vector2 Item2) valueRegion, in Vector2BoolNull lockBoundary = default)
    {
        if (IsZero(valueRegion.Item1 - valueRegion.Item2))
        {
            return valueRegion.Item1;
        }

        return ShareOfDomain(f, definitionDomain, lockBoundary) is { } share
            ? valueRegion.Item1 + share * (valueRegion.Item2 - valueRegion.Item1)
            : null;
    }

    /// <summary>The start a of a linear blend now = a + (b - a) t.</summary>
    public static float ReverseReductionLerp(float now, float b, float t) => t == 1 ? now : (now - t * b) / (1 - t);

    /// <summary>How far a value lies between the ends of its domain: 0 at the start, 1 at the end.</summary>
    private static float? ShareOfDomain(float f, Vector2 domain, Vector2BoolNull isLocked)
    {
        (float start, float end) = (domain.X, domain.Y);
        bool isBeforeStart = start <= end ? f < start : f > start;
        bool isBehindEnd = start <= end ? f > end : f < end;
        if ((isBeforeStart && isLocked.x is null) || (isBehindEnd && isLocked.y is null))
        {
            return null;
        }

        if (isBeforeStart && isLocked.x == true)
        {
            return 0;
        }

        if (isBehindEnd && isLocked.y == true)
        {
            return 1;
        }

        // A domain of one point has no slope to follow: its value is the middle.
        return start == end ? 0.5f : (f - start) / (end - start);
    }
}
