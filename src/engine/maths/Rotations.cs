using System.Numerics;

namespace Tovan.Engine.Maths;

/// <summary>Turns in the left-handed world (x right, y up, z forward). Euler angles are degrees, applied about z, then x, then y.</summary>
public static class Rotations
{
    public static Quaternion FromEuler(Vector3 degrees)
    {
        Vector3 radians = degrees * MathEx.DegreesToRadians;
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>Degrees in 0..360, x in 0..90 or 270..360. Looking straight up or down (x exactly 270 or 90) leaves z at 0.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        // Double precision: near the poles the angles live in the last digits of these sums.
        double x = rotation.X, y = rotation.Y, z = rotation.Z, w = rotation.W;
        double lengthSquared = x * x + y * y + z * z + w * w;
        if (lengthSquared == 0)
        {
            return Vector3.Zero;
        }

        double scale = 2 / lengthSquared;
        double sinX = scale * (w * x - y * z);
        double rightUp = scale * (x * y + w * z);
        double upUp = 1 - scale * (x * x + z * z);
        double cosX = Math.Sqrt(rightUp * rightUp + upUp * upUp);
        if (cosX < 1e-5)
        {
            double yaw = Math.Atan2(scale * (w * y - x * z), 1 - scale * (y * y + z * z));
            return new Vector3(sinX > 0 ? 90 : 270, ToDegrees(yaw), 0);
        }

        return new Vector3(
            ToDegrees(Math.Atan2(sinX, cosX)),
            ToDegrees(Math.Atan2(scale * (x * z + w * y), 1 - scale * (x * x + y * y))),
            ToDegrees(Math.Atan2(rightUp, upUp)));
    }

    /// <summary>Faces along <paramref name="forward"/> exactly and keeps the head as near to <paramref name="up"/> as that allows.</summary>
    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        Vector3 ahead = Vectors.Normalise(forward);
        if (ahead == Vector3.Zero)
        {
            return Quaternion.Identity;
        }

        Vector3 right = Vectors.Normalise(Vector3.Cross(Vectors.Normalise(up), ahead));
        return right == Vector3.Zero ? FromTo(Vector3.UnitZ, ahead) : FromAxes(right, Vector3.Cross(ahead, right), ahead);
    }

    public static Quaternion LookRotation(Vector3 forward) => LookRotation(forward, Vector3.UnitY);

    /// <summary>The rotation that carries x, y and z onto three unit vectors at right angles.</summary>
    public static Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) =>
        Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            up.X, up.Y, up.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1)));

    /// <summary>The shortest turn from one direction to the other.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        Vector3 a = Vectors.Normalise(from);
        Vector3 b = Vectors.Normalise(to);
        if (a == Vector3.Zero || b == Vector3.Zero)
        {
            return Quaternion.Identity;
        }

        // The half-way vector gives the half turn that a quaternion is made of.
        Vector3 half = Vectors.Normalise(a + b);
        if (half == Vector3.Zero)
        {
            Vector3 side = Vector3.Cross(a, MathF.Abs(a.X) < 0.8f ? Vector3.UnitX : Vector3.UnitY);
            return new Quaternion(Vector3.Normalize(side), 0);
        }

        return Quaternion.Normalize(new Quaternion(Vector3.Cross(a, half), Vector3.Dot(a, half)));
    }

    /// <summary>Identity for an axis without a direction.</summary>
    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        Vector3 unit = Vectors.Normalise(axis);
        return unit == Vector3.Zero ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(unit, degrees * MathEx.DegreesToRadians);
    }

    /// <summary>Even speed by the shortest way; the fraction is kept in 0..1.</summary>
    public static Quaternion Slerp(Quaternion from, Quaternion to, float fraction) => Quaternion.Slerp(from, to, MathEx.Clamp01(fraction));

    /// <summary>Cheaper than <see cref="Slerp"/> and a little faster half way.</summary>
    public static Quaternion Lerp(Quaternion from, Quaternion to, float fraction) => Quaternion.Lerp(from, to, MathEx.Clamp01(fraction));

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees)
    {
        float angle = Angle(from, to);
        return angle <= maxDegrees ? to : Quaternion.Slerp(from, to, maxDegrees / angle);
    }

    /// <summary>Degrees between two rotations, 0..180.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        // The sine keeps small angles exact where an arc cosine would round them to zero.
        Quaternion turn = Quaternion.Conjugate(a) * b;
        float sine = new Vector3(turn.X, turn.Y, turn.Z).Length();
        return 2 * MathF.Atan2(sine, MathF.Abs(turn.W)) * MathEx.RadiansToDegrees;
    }

    /// <summary>Identity when there is nothing to normalise.</summary>
    public static Quaternion Normalise(Quaternion rotation)
    {
        float length = rotation.Length();
        return length > 1e-10f && float.IsFinite(length) ? rotation * (1 / length) : Quaternion.Identity;
    }

    private static float ToDegrees(double radians)
    {
        double degrees = radians * (180 / Math.PI);
        float angle = (float)(degrees < 0 ? degrees + 360 : degrees);
        return angle < 360 ? angle : 0;
    }
}
