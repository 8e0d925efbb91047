using System.Numerics;

namespace Tovan.Engine.Maths;

/// <summary>What the game does with vectors beyond .NET's own operations.</summary>
public static class Vectors
{
    /// <summary>Shorter vectors have no direction: normalising them gives zero.</summary>
    public const float Shortest = 1e-5f;

    /// <summary>As people read it: "(1.00, 2.00, 3.00)".</summary>
    public static string ToText(Vector3 vector) => FormattableString.Invariant($"({vector.X:F2}, {vector.Y:F2}, {vector.Z:F2})");

    public static Vector3 Normalise(Vector3 vector)
    {
        float length = vector.Length();
        return length > Shortest ? vector / length : Vector3.Zero;
    }

    public static Vector2 Normalise(Vector2 vector)
    {
        float length = vector.Length();
        return length > Shortest ? vector / length : Vector2.Zero;
    }

    /// <summary>Never leaves the way between the two.</summary>
    public static Vector3 Lerp(Vector3 from, Vector3 to, float fraction) => from + (to - from) * MathEx.Clamp01(fraction);

    /// <summary>Never leaves the way between the two.</summary>
    public static Vector2 Lerp(Vector2 from, Vector2 to, float fraction) => from + (to - from) * MathEx.Clamp01(fraction);

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float maxDistance)
    {
        Vector3 way = to - from;
        float distance = way.Length();
        return distance <= maxDistance || distance == 0 ? to : from + way * (maxDistance / distance);
    }

    public static Vector2 MoveTowards(Vector2 from, Vector2 to, float maxDistance)
    {
        Vector2 way = to - from;
        float distance = way.Length();
        return distance <= maxDistance || distance == 0 ? to : from + way * (maxDistance / distance);
    }

    /// <summary>A critically damped spring, see <see cref="MathEx.SmoothDamp"/>.</summary>
    public static Vector3 SmoothDamp(Vector3 from, Vector3 to, ref Vector3 velocity, float smoothSeconds, float deltaSeconds, float maxSpeed = float.PositiveInfinity)
    {
        smoothSeconds = MathF.Max(0.0001f, smoothSeconds);
        float stiffness = 2 / smoothSeconds;
        Vector3 gap = ClampMagnitude(from - to, maxSpeed * smoothSeconds);
        float decay = MathEx.SpringDecay(stiffness * deltaSeconds);
        Vector3 pull = (velocity + stiffness * gap) * deltaSeconds;
        Vector3 result = from - gap + (gap + pull) * decay;
        velocity = (velocity - stiffness * pull) * decay;
        if (Vector3.Dot(to - from, result - to) > 0)
        {
            result = to;
            velocity = Vector3.Zero;
        }

        return result;
    }

    /// <summary>Degrees, 0..180; zero when either has no length.</summary>
    public static float Angle(Vector3 from, Vector3 to)
    {
        double root = Math.Sqrt((double)from.LengthSquared() * to.LengthSquared());
        return root < 1e-15 ? 0 : (float)Math.Acos(Math.Clamp(Vector3.Dot(from, to) / root, -1, 1)) * MathEx.RadiansToDegrees;
    }

    /// <summary>Degrees, 0..180; zero when either has no length.</summary>
    public static float Angle(Vector2 from, Vector2 to) => Angle(new Vector3(from, 0), new Vector3(to, 0));

    /// <summary>Degrees, -180..180; positive where a positive turn about <paramref name="axis"/> leads from one to the other.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) =>
        Vector3.Dot(axis, Vector3.Cross(from, to)) < 0 ? -Angle(from, to) : Angle(from, to);

    /// <summary>Degrees, -180..180; positive from x to y.</summary>
    public static float SignedAngle(Vector2 from, Vector2 to) => from.X * to.Y < from.Y * to.X ? -Angle(from, to) : Angle(from, to);

    /// <summary>The part of a vector that runs along <paramref name="onto"/>.</summary>
    public static Vector3 Project(Vector3 vector, Vector3 onto)
    {
        float lengthSquared = onto.LengthSquared();
        return lengthSquared < 1e-15f ? Vector3.Zero : onto * (Vector3.Dot(vector, onto) / lengthSquared);
    }

    /// <summary>What is left of a vector without its part along <paramref name="normal"/>.</summary>
    public static Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal) => vector - Project(vector, normal);

    /// <summary>Off a plane with a unit normal.</summary>
    public static Vector3 Reflect(Vector3 vector, Vector3 normal) => Vector3.Reflect(vector, normal);

    public static Vector3 ClampMagnitude(Vector3 vector, float maxLength)
    {
        float lengthSquared = vector.LengthSquared();
        return lengthSquared > maxLength * maxLength ? vector * (maxLength / MathF.Sqrt(lengthSquared)) : vector;
    }

    public static Vector2 ClampMagnitude(Vector2 vector, float maxLength)
    {
        float lengthSquared = vector.LengthSquared();
        return lengthSquared > maxLength * maxLength ? vector * (maxLength / MathF.Sqrt(lengthSquared)) : vector;
    }

    /// <summary>Whether a point lies inside a polygon of any shape, given by its corners in order.</summary>
    public static bool IsInPolygon(Vector2 point, ReadOnlySpan<Vector2> corners)
    {
        // A ray to the right leaves the polygon once more than it enters it.
        bool isInside = false;
        for (int i = 0, last = corners.Length - 1; i < corners.Length; last = i++)
        {
            (Vector2 a, Vector2 b) = (corners[i], corners[last]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < a.X + (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y))
            {
                isInside = !isInside;
            }
        }

        return isInside;
    }

    /// <summary>As seen on the map: x to the right, z upward.</summary>
    public static Vector2 OnMap(Vector3 position) => new(position.X, position.Z);

    /// <summary>From the map back into the world.</summary>
    public static Vector3 FromMap(Vector2 position, float height = 0) => new(position.X, height, position.Y);

    /// <summary>Without its height.</summary>
    public static Vector3 Flat(Vector3 vector) => new(vector.X, 0, vector.Z);
}
