using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>A share of the way over the sphere along the great circle; absent when p and q lie in one line with the centre.</summary>
    public static Vector3? SphericalSurfaceSlide(Vector3 center, float r, Vector3 p, Vector3 q, float percentage_Radian)
    {
        if (FindSlideEnd(center, r, p, q, ref percentage_Radian) is { } end)
        {
            return end;
        }

        if (Collineation(p, q, Vector3.Zero))
        {
            return null;
        }

        Vector3 from = Vectors.Normalise(p);
        Vector3 to = Vectors.Normalise(q);
        float angle = Angle(from, to) * ConfigConst.RADIAN;
        Vector3 way = from * MathF.Sin((1 - percentage_Radian) * angle) + to * MathF.Sin(percentage_Radian * angle);
        return center + r * Vector3.Normalize(way);
    }

    /// <summary>As the slide above, by way of a direction square to <paramref name="a"/> where the two ends are opposite.</summary>
    public static Vector3 SLerp(Vector3 a, Vector3 b, float t, float r, Vector3 center, Vector3 right, Vector3 forward)
    {
        t = t.Clamp();
        r = MathF.Abs(r);
        if (SphericalSurfaceSlide(center, r, a, b, t) is { } point)
        {
            return point;
        }

        if (Vector3.Dot(a, b) > 0)
        {
            // Both ends are the same point: there is no way to go.
            return center + r * Vectors.Normalise(a);
        }

        right = IsZero(right) ? Vector3.UnitX : right;
        forward = IsZero(forward) ? Vector3.UnitZ : forward;
        Vector3 axis = MathF.Abs(Angle(a, right) - 90) < MathF.Abs(Angle(a, forward) - 90) ? right : forward;
        Vector3 pivot = Angle(a, axis) < Angle(a, -axis) ? axis : -axis;
        if (Collineation(a, pivot, Vector3.Zero))
        {
            Vector3 other = MathF.Abs(Vectors.Normalise(a).Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
            pivot = Vector3.Cross(a, other);
        }

        float share = Angle(a, pivot) / 180;
        Vector3? onDetour = share >= t
            ? SphericalSurfaceSlide(center, r, a, pivot, t / share)
            : SphericalSurfaceSlide(center, r, pivot, b, (t - share) / (1 - share));
        return onDetour ?? center + r * Vectors.Normalise(a);
    }

    /// <summary>
    /// Degrees in 0..360 from p to q on the circle that the plane through both and <paramref name="dir"/> cuts from a
    /// sphere about the origin, setting out the way that <paramref name="dir"/> points.
    /// </summary>
    public static float SectionalCircleRadian(Vector3 p, Vector3 q, Vector3 dir)
    {
        if (Collineation(q - p, dir, 0.001f))
        {
            return 0;
        }

        Vector3 normal = Vectors.Normalise(Vector3.Cross(q - p, dir));
        Vector3 middle = PlanToLinePoint_NoNull(Vector3.Zero, normal, p, normal);
        return SectionArc(p - middle, q - middle, normal, out _, out _);
    }

    /// <summary>Degrees in 0..180: the shorter of the two arcs.</summary>
    public static float SectionalCircleRadian_GetShort(Vector3 p, Vector3 q, Vector3 dir)
    {
        float arc = SectionalCircleRadian(p, q, dir);
        return arc <= 180 ? arc : 360 - arc;
    }

    /// <summary>A share of the way over the sphere along the circle that sets out in the direction <paramref name="dir"/>.</summary>
    public static Vector3 SphericalSurfaceSlide_FreeDir(Vector3 center, float r, Vector3 p, Vector3 q, Vector3 dir, float percentage_Radian)
    {
        if (FindSlideEnd(center, r, p, q, ref percentage_Radian) is { } end)
        {
            return end;
        }

        Vector3 from = r * Vectors.Normalise(p);
        Vector3 to = r * Vectors.Normalise(q);
        if (IsZero((from - to).IsO(0.0001f)))
        {
            return center + to;
        }

        if (Collineation(to - from, dir, 0.001f))
        {
            dir = (from + to) * 0.5f;
            if (dir.LengthSquared() < 1e-6f * r * r)
            {
                // Opposite ends, and no way is named: any half circle will do, only not the straight line through the centre.
                dir = Vector3.Cross(from, MathF.Abs(from.Y) < 0.9f * r ? Vector3.UnitY : Vector3.UnitX);
            }
        }

        Vector3 normal = Vectors.Normalise(Vector3.Cross(to - from, dir));
        Vector3 middle = PlanToLinePoint_NoNull(center, normal, center + from, normal);
        float radius = MathF.Sqrt(MathF.Max(0, r * r - Vector3.DistanceSquared(center, middle)));
        float arc = SectionArc(center + from - middle, center + to - middle, normal, out Vector3 start, out Vector3 travel);
        (float sine, float cosine) = MathF.SinCos(percentage_Radian * arc * ConfigConst.RADIAN);
        return middle + start * (radius * cosine) + travel * (radius * sine);
    }

    /// <summary>As the slide above, and by the shorter arc unless the way round the back is allowed.</summary>
    public static Vector3 SLerp_FreeDir(Vector3 a, Vector3 b, float t, float r, Vector3 center, Vector3 dir, bool isAllowBackBody)
    {
        t = t.Clamp();
        r = MathF.Abs(r);
        dir = IsZero(dir) ? Vector3.UnitX : dir;
        if (!isAllowBackBody && SectionalCircleRadian(r * Vectors.Normalise(a), r * Vectors.Normalise(b), dir) > 180)
        {
            dir = -dir;
        }

        return SphericalSurfaceSlide_FreeDir(center, r, a, b, dir, t);
    }

    /// <summary>Wraps the share into 0..1 and answers what needs no slide: no sphere, no direction, or one of the two ends.</summary>
    private static Vector3? FindSlideEnd(Vector3 center, float r, Vector3 p, Vector3 q, ref float share)
    {
        if (IsZero(p) || IsZero(q) || r.IsO(0.01f) <= 0)
        {
            return center;
        }

        share = share < 0 ? share - MathF.Floor(share) : share > 1 ? share - MathF.Ceiling(share) + 1 : share;
        return share switch
        {
            0 => center + r * Vectors.Normalise(p),
            1 => center + r * Vectors.Normalise(q),
            _ => null,
        };
    }

    /// <summary>Degrees of the arc between two points of a circle about the origin, and the axes to draw it with.</summary>
    private static float SectionArc(Vector3 from, Vector3 to, Vector3 normal, out Vector3 start, out Vector3 travel)
    {
        start = Vectors.Normalise(from);
        Vector3 end = Vectors.Normalise(to);
        travel = Vectors.Normalise(Vector3.Cross(start, normal));
        float angle = Angle(start, end);
        return Angle(end, travel) > Angle(end, -travel) ? 360 - angle : angle;
    }
}
