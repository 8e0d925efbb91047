using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Throws without drag: how to start to get there, and where one is on the way. Angles are degrees above the horizon.</summary>
public static class ProjectileUtil
{
    /// <summary>Metres by which a flight may miss the height of its end.</summary>
    private const float HeightTolerance = 0.04f;

    private static float G => PhysicsWorld.Gravity.Y;

    /// <summary>For an arc of the form height = a x² + b x.</summary>
    /// <param name="a">Negative.</param>
    public static Vector3 VelocityByA(Vector3 start, Vector3 end, float a)
    {
        Vector3 way = end - start;
        float level = Level(way);
        float speed = MathF.Sqrt(G / (2 * a));
        return new Vector3(way.X / level, (way.Y / level) - (level * a), way.Z / level) * speed;
    }

    public static Vector3 VelocityByAngle(Vector3 start, Vector3 end, float elevationAngle)
    {
        Vector3 way = end - start;
        float level = Level(way);
        float slope = MathF.Tan(elevationAngle * MathEx.DegreesToRadians);
        float speed = MathF.Sqrt(G / (2 * ((way.Y / level) - slope) / level));
        return new Vector3(way.X / level, slope, way.Z / level) * speed;
    }

    public static Vector3 VelocityByTime(Vector3 start, Vector3 end, float time)
    {
        Vector3 way = end - start;
        return new Vector3(way.X / time, (way.Y / time) - (0.5f * G * time), way.Z / time);
    }

    /// <param name="heightFromEnd">Of the highest point; a throw from above it goes straight down.</param>
    public static Vector3 VelocityByHeight(Vector3 start, Vector3 end, float heightFromEnd)
    {
        float rise = end.Y + heightFromEnd - start.Y;
        float up = rise < 0 ? 0 : MathF.Sqrt(-2 * rise / G);
        float fall = rise < 0 ? start.Y - end.Y : heightFromEnd;
        return VelocityByTime(start, end, up + MathF.Sqrt(-2 * fall / G));
    }

    /// <summary>False when the end is out of reach.</summary>
    public static bool AnglesBySpeed(Vector3 start, Vector3 end, float speed, out float lowAngle, out float highAngle)
    {
        lowAngle = highAngle = 0;
        Vector3 way = end - start;
        float level = Level(way);
        float k = 2 * speed * speed / (level * G);
        float root = (k * k) - (4 * (1 - (k * way.Y / level)));
        if (!(root >= 0))
        {
            return false;
        }

        root = MathF.Sqrt(root);
        lowAngle = MathF.Atan((-k - root) / 2) * MathEx.RadiansToDegrees;
        highAngle = MathF.Atan((root - k) / 2) * MathEx.RadiansToDegrees;
        return true;
    }

    public static bool VelocitiesBySpeed(Vector3 start, Vector3 end, float speed, out Vector3 lowAngleV, out Vector3 highAngleV)
    {
        bool isInReach = AnglesBySpeed(start, end, speed, out float low, out float high);
        Vector3 ahead = Vectors.Normalise(Vectors.Flat(end - start));
        lowAngleV = isInReach ? Tilted(low) : default;
        highAngleV = isInReach ? Tilted(high) : default;
        return isInReach;

        Vector3 Tilted(float degrees)
        {
            (float sine, float cosine) = MathF.SinCos(degrees * MathEx.DegreesToRadians);
            return ((ahead * cosine) + new Vector3(0, ahead == default ? 0 : sine, 0)) * speed;
        }
    }

    /// <param name="gAcceleration">Negative.</param>
    public static Vector3 PositionAtTime(Vector3 origin, Vector3 originVelocity, float time, float gAcceleration) =>
        origin + (originVelocity * time) + new Vector3(0, 0.5f * gAcceleration * time * time, 0);

    /// <summary>Fills the array with places along the arc.</summary>
    /// <param name="distance">Level metres from the first of <paramref name="count"/> places to the last.</param>
    public static void Positions(Vector3 origin, Vector3 originVelocity, float distance, int count, float gAcceleration, Vector3[] positions)
    {
        float step = distance / Level(originVelocity) / (count - 1);
        positions[0] = origin;
        for (int i = 1; i < positions.Length; i++)
        {
            positions[i] = PositionAtTime(origin, originVelocity, i * step, gAcceleration);
        }
    }

    /// <summary>When the height of the end is passed, on the way up and on the way down.</summary>
    public static bool VerticalFlightTest(Vector3 start, Vector3 end, Vector3 startVelocity, out Vector2 timesOfFlight)
    {
        timesOfFlight = new Vector2(-1);
        float root = (startVelocity.Y * startVelocity.Y) - (2 * G * (start.Y - end.Y));
        if (!(root >= 0))
        {
            return false;
        }

        root = MathF.Sqrt(root);
        timesOfFlight = new Vector2((root - startVelocity.Y) / G, (-startVelocity.Y - root) / G);
        return true;
    }

    public static bool FlightTest(Vector3 start, Vector3 end, Vector3 startVelocity, FlightTestMode testMode, out float timeOfFlight)
    {
        float way = Level(end - start);
        float speed = Level(startVelocity);
        timeOfFlight = way / speed;
        switch (testMode)
        {
            case FlightTestMode.Horizontal:
                return speed != 0 || way == 0;
            case FlightTestMode.Both:
                return MathF.Abs(PositionAtTime(start, startVelocity, timeOfFlight, G).Y - end.Y) < HeightTolerance;
            case FlightTestMode.VerticalB or FlightTestMode.VerticalA when VerticalFlightTest(start, end, startVelocity, out Vector2 times):
                timeOfFlight = testMode == FlightTestMode.VerticalB ? times.Y : times.X;
                return timeOfFlight >= 0;
            default:
                timeOfFlight = -1;
                return false;
        }
    }

    /// <summary>Level metres; -1 when that height is out of reach.</summary>
    public static float ElevationalReach(Vector3 start, float endElevation, float speed) => ElevationalReach(start, endElevation, speed, out _);

    /// <param name="angle">The best one.</param>
    public static float ElevationalReach(Vector3 start, float endElevation, float speed, out float angle)
    {
        float k = 2 * speed * speed / G;
        float part = 4 / ((k * k) + (4 * k * (endElevation - start.Y)));
        if (!(part > 0))
        {
            angle = 0;
            return -1;
        }

        float reach = MathF.Sqrt(1 / part);
        angle = MathF.Atan(-0.5f * k / reach) * MathEx.RadiansToDegrees;
        return reach;
    }

    private static float Level(Vector3 way) => MathF.Sqrt((way.X * way.X) + (way.Z * way.Z));
}
