using System.Numerics;

namespace Tovan.Engine.Maths;

/// <summary>A box along the world's axes, told by its centre and half its size.</summary>
public readonly record struct Bounds(Vector3 Centre, Vector3 Extents)
{
    public Vector3 Min => Centre - Extents;

    public Vector3 Max => Centre + Extents;

    public Vector3 Size => Extents * 2;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) * 0.5f, (max - min) * 0.5f);

    /// <summary>The smallest box around both.</summary>
    public static Bounds Union(in Bounds a, in Bounds b) => FromMinMax(Vector3.Min(a.Min, b.Min), Vector3.Max(a.Max, b.Max));

    /// <summary>Grown just enough to hold the point as well.</summary>
    public Bounds Including(Vector3 point) => FromMinMax(Vector3.Min(Min, point), Vector3.Max(Max, point));

    /// <summary>The border belongs to the box.</summary>
    public bool Contains(Vector3 point)
    {
        Vector3 away = Vector3.Abs(point - Centre);
        return away.X <= Extents.X && away.Y <= Extents.Y && away.Z <= Extents.Z;
    }

    /// <summary>Boxes that only touch overlap too.</summary>
    public bool Overlaps(in Bounds other)
    {
        Vector3 low = Min, high = Max, otherLow = other.Min, otherHigh = other.Max;
        return low.X <= otherHigh.X && high.X >= otherLow.X
            && low.Y <= otherHigh.Y && high.Y >= otherLow.Y
            && low.Z <= otherHigh.Z && high.Z >= otherLow.Z;
    }

    /// <summary>The point itself when it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point) => Vector3.Clamp(point, Min, Max);

    public float SquaredDistance(Vector3 point) => Vector3.DistanceSquared(point, ClosestPoint(point));

    /// <summary>The distance is told in lengths of <paramref name="direction"/>; it is zero or less for a ray that starts inside.</summary>
    public bool IsHitByRay(Vector3 origin, Vector3 direction, out float distance)
    {
        float enter = float.NegativeInfinity;
        float leave = float.PositiveInfinity;
        distance = 0;
        for (int axis = 0; axis < 3; axis++)
        {
            float low = Min[axis] - origin[axis];
            float high = Max[axis] - origin[axis];
            if (direction[axis] == 0)
            {
                // Division would turn a ray along a face into no number at all.
                if (low > 0 || high < 0)
                {
                    return false;
                }

                continue;
            }

            float one = low / direction[axis];
            float other = high / direction[axis];
            enter = MathF.Max(enter, MathF.Min(one, other));
            leave = MathF.Min(leave, MathF.Max(one, other));
        }

        distance = enter;
        return enter <= leave && leave >= 0;
    }

    /// <summary>The box around this one after it was moved, turned and scaled.</summary>
    public Bounds Transformed(in Matrix4 matrix) => new(
        matrix.Point(Centre),
        Vector3.Abs(matrix.C0.AsVector3()) * Extents.X
        + Vector3.Abs(matrix.C1.AsVector3()) * Extents.Y
        + Vector3.Abs(matrix.C2.AsVector3()) * Extents.Z);
}
