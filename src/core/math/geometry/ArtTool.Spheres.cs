using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>The point of the sphere about the origin that lies <paramref name="h"/> higher than the one towards p, with the same heading.</summary>
    public static Vector3 BallPointUp(float r, Vector3 p, float h)
    {
        r = MathF.Abs(r);
        Vector3 top = new(0, r, 0);
        if (h >= r - p.Y)
        {
            return top;
        }

        if (h <= -r - p.Y)
        {
            return -top;
        }

        Vector3 towards = Vectors.Normalise(p);
        if ((MathF.Abs(towards.Y.Clamp(-1, 1).ASin()) - MathF.PI / 2).IsO(0.01f) == 0)
        {
            // Above and below the centre there is no heading to keep.
            return top;
        }

        float height = (r * towards.Y + h).Clamp(-r, r);
        float level = MathF.Sqrt(r * r - height * height) / MathF.Sqrt(towards.X * towards.X + towards.Z * towards.Z);
        return new Vector3(towards.X * level, height, towards.Z * level);
    }

    /// <summary>The point of a circle at an angle from its start; the start itself when that does not lie on the circle's plane.</summary>
    public static Vector3 FindCirclePoint(Vector3 normal, Vector3 start, float r, Vector3 center, float theta, bool isCCW)
    {
        normal = Vectors.Normalise(normal);
        start = Vectors.Normalise(start);
        r = MathF.Abs(r);
        if (Vector3.Dot(normal, start).IsO(0.01f) != 0)
        {
            return center + start * r;
        }

        Vector3 travel = isCCW ? Vector3.Cross(start, normal) : Vector3.Cross(normal, start);
        return center + start * (r * theta.CosD()) + travel * (r * theta.SinD());
    }

    /// <summary>The point of a sphere that a yaw (x) and a pitch (y) away from the given one lead to.</summary>
    /// <param name="clampAngleUpDown">The lowest and the highest elevation in degrees; zeros set no limit.</param>
    /// <remarks>A positive yaw turns the other way round than a positive Euler angle about y.</remarks>
    public static Vector3 SphereOffsetAngle(
        Vector3 center, float r, Vector3 point, Vector2 offsetAngle, Vector3 defaultDir, Vector2 clampAngleUpDown = default)
    {
        if (IsZero(point - center) || IsZero(offsetAngle))
        {
            return point;
        }

        if (r <= 0)
        {
            return center;
        }

        (float yaw, float pitch) = (offsetAngle.X, offsetAngle.Y);
        if (IsZero((point - center).ZeroHeight()) && !IsZero(defaultDir.ZeroHeight()))
        {
            // Straight above or below there is no heading, so one is borrowed.
            point = center + r * Vectors.Normalise(point - r * Vectors.Normalise(defaultDir) - center);
            pitch += point.Y >= center.Y ? 45 : -45;
        }

        Vector3 arm = point - center;
        if (!IsZero(clampAngleUpDown))
        {
            float elevation = MathF.CopySign(Angle(arm, arm.ZeroHeight()), arm.Y);
            pitch = (elevation + pitch).Clamp(clampAngleUpDown.X, clampAngleUpDown.Y) - elevation;
        }

        (float sinYaw, float cosYaw) = MathF.SinCos(yaw.ToRad());
        (float sinPitch, float cosPitch) = MathF.SinCos(pitch.ToRad());
        float x = arm.X * cosYaw - arm.Z * sinYaw;
        float z = arm.X * sinYaw + arm.Z * cosYaw;
        float level = MathF.Sqrt(x * x + z * z);
        if (level == 0)
        {
            return center;
        }

        float newLevel = level * cosPitch - arm.Y * sinPitch;
        return center + r * Vectors.Normalise(new Vector3(x / level * newLevel, level * sinPitch + arm.Y * cosPitch, z / level * newLevel));
    }

    /// <summary>The axis about which a ball rolls when its surface is pushed; zero for a push through the centre.</summary>
    public static Vector3? BallRotationAxis(Vector3 ballSurfacePoint, Vector3 speed)
    {
        if (IsZero(ballSurfacePoint))
        {
            return null;
        }

        return Collineation(ballSurfacePoint, speed, 0.001f) ? Vector3.Zero : Vector3.Cross(ballSurfacePoint, speed);
    }

    /// <summary>Turns b away from a within the plane of both; absent when they lie in one line.</summary>
    /// <param name="beta">Radians; negative ones turn towards a.</param>
    /// <returns>A direction of no particular length: its z, or else its x, or else its y, is 1 or -1.</returns>
    public static Vector3? RotateVector(Vector3 a, Vector3 b, float beta)
    {
        if (Collineation(a, b, 0.001f))
        {
            return null;
        }

        if (beta == 0 || MathF.Abs(beta) == MathF.PI)
        {
            return beta == 0 ? b : -b;
        }

        Vector3 axis = Vector3.Normalize(Vector3.Cross(a, b));
        (float sine, float cosine) = MathF.SinCos(beta);
        Vector3 turned = b * cosine + Vector3.Cross(axis, b) * sine;
        float none = turned.Length() * 1e-6f;
        float unit = MathF.Abs(turned.Z) > none ? turned.Z : MathF.Abs(turned.X) > none ? turned.X : turned.Y;
        return turned / MathF.Abs(unit);
    }

    /// <summary>Splits a force on a ball's surface into the push and the axis it turns the ball about.</summary>
    /// <param name="point">From the ball's centre.</param>
    public static (Vector3, Vector3) ForceTorque(Vector3 point, Vector3 force)
    {
        if (IsZero(point))
        {
            return (force, Vector3.Zero);
        }

        if (IsZero(force))
        {
            return default;
        }

        float along = Vector3.Dot(point, force);
        if (along == 0)
        {
            return (Vector3.Zero, BallRotationAxis(point, force)!.Value);
        }

        bool isRadial = MathF.Abs(MathF.Abs(along / (point.Length() * force.Length())) - 1) < 0.001f;
        return (force, isRadial ? Vector3.Zero : BallRotationAxis(point, Vectors.ProjectOnPlane(force, point))!.Value);
    }
}
