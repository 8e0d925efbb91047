using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>A driver's way: a smooth curve through given points, and how fast its bends may be taken.</summary>
public sealed class AIPath
{
    private const float AppendInterval = 1;

    /// <summary>Metres from one known speed to the next.</summary>
    private const float SpeedStep = 4;

    private readonly Vector3[] _points;
    private readonly float[] _distances;
    private readonly float[] _speeds;

    // Before the first and behind the last point, so that the curve leaves and arrives straight.
    private readonly Vector3 _pAppendPrev;
    private readonly Vector3 _pAppendLast;

    /// <param name="points">Copied; one alone is a way that has ended.</param>
    /// <param name="sideways">m/s² that the tyres are asked for in bends.</param>
    /// <param name="braking">m/s² before them.</param>
    public AIPath(IReadOnlyList<Vector3> points, float sideways = 6.5f, float braking = 7)
    {
        _points = [.. points];
        _distances = new float[_points.Length];
        for (int i = 1; i < _points.Length; i++)
        {
            _distances[i] = _distances[i - 1] + Vector3.Distance(_points[i], _points[i - 1]);
        }

        Length = _distances[^1];
        _pAppendPrev = _points[0] + (Vectors.Normalise(_points[0] - _points[Math.Min(1, _points.Length - 1)]) * AppendInterval);
        _pAppendLast = _points[^1] + (Vectors.Normalise(_points[^1] - _points[Math.Max(0, _points.Length - 2)]) * AppendInterval);
        _speeds = FindSpeeds(sideways, braking);
    }

    /// <summary>Metres, straight from point to point.</summary>
    public float Length { get; }

    public static Vector3 CatmullRom(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float i) => 0.5f * (
        (2 * p1) + ((p2 - p0) * i) + (((2 * p0) - (5 * p1) + (4 * p2) - p3) * (i * i)) + (((3 * p1) - p0 - (3 * p2) + p3) * (i * i * i)));

    /// <summary>The ends hold for all that lies beyond them.</summary>
    public Vector3 GetRoutePosition(float dist)
    {
        if (dist <= 0)
        {
            return _points[0];
        }

        if (dist >= Length)
        {
            return _points[^1];
        }

        // The first point farther than that; points may lie on one another.
        int next = Array.BinarySearch(_distances, dist);
        next = next < 0 ? ~next : next;
        while (_distances[next] <= dist)
        {
            next++;
        }

        Vector3 from = _points[next - 1];
        Vector3 to = _points[next];
        float part = (dist - _distances[next - 1]) / (_distances[next] - _distances[next - 1]);
        return _points.Length < 3
            ? Vector3.Lerp(from, to, part)
            : CatmullRom(next >= 2 ? _points[next - 2] : _pAppendPrev, from, to, next + 1 < _points.Length ? _points[next + 1] : _pAppendLast, part);
    }

    public RoutePoint GetRoutePoint(float dist)
    {
        Vector3 position = GetRoutePosition(dist);
        return new RoutePoint(position, Vectors.Normalise(Vectors.Flat(GetRoutePosition(dist + 0.2f) - position)));
    }

    /// <summary>m/s on firm ground, with what lies ahead in mind.</summary>
    public float GetSpeed(float dist)
    {
        float place = dist.Clamp(0, Length) / SpeedStep;
        int index = Math.Min((int)place, _speeds.Length - 2);
        return MathEx.Lerp(_speeds[index], _speeds[index + 1], place - index);
    }

    /// <summary>Metres along the way of the place that lies nearest to a point, looked for between two distances.</summary>
    public float FindNearest(Vector3 point, float from, float to, out float gap)
    {
        const float Step = 0.5f;
        float best = 0;
        float least = float.MaxValue;
        to = MathF.Min(to, Length);
        for (float dist = MathF.Max(from, 0); ; dist = MathF.Min(dist + Step, to))
        {
            float square = Vector3.DistanceSquared(GetRoutePosition(dist), point);
            if (square < least)
            {
                (best, least) = (dist, square);
            }

            if (dist >= to)
            {
                gap = MathF.Sqrt(least);
                return best;
            }

            // A point far away can't be near to the next places either.
            dist += MathF.Max(0, (0.8f * (MathF.Sqrt(square) - MathF.Sqrt(least))) - Step);
        }
    }

    private float[] FindSpeeds(float sideways, float braking)
    {
        float[] speeds = new float[(int)(Length / SpeedStep) + 2];
        for (int i = 0; i < speeds.Length; i++)
        {
            float at = i * SpeedStep;
            speeds[i] = MathF.Max(MathF.Sqrt(sideways * Radius(
                Vectors.OnMap(GetRoutePosition(at - 12)), Vectors.OnMap(GetRoutePosition(at)), Vectors.OnMap(GetRoutePosition(at + 12)))), 5);
        }

        for (int i = speeds.Length - 2; i >= 0; i--)
        {
            speeds[i] = MathF.Min(speeds[i], MathF.Sqrt((speeds[i + 1] * speeds[i + 1]) + (2 * braking * SpeedStep)));
        }

        return speeds;
    }

    /// <summary>Of the circle through three points.</summary>
    private static float Radius(Vector2 a, Vector2 b, Vector2 c)
    {
        float area = MathF.Abs(((b.X - a.X) * (c.Y - a.Y)) - ((b.Y - a.Y) * (c.X - a.X))) / 2;
        return area < 0.01f ? 1e4f : Vector2.Distance(a, b) * Vector2.Distance(b, c) * Vector2.Distance(c, a) / (4 * area);
    }
}
