using System.Globalization;
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>Beyond this sine of the pitch, single precision no longer tells heading and roll apart.</summary>
    private const float SineAtPole = 0.9999995f;

    public static Quaternion EulerToQuaternion(Vector3 e) => Rotations.FromEuler(e);

    /// <summary>Degrees, x in -90..90, y and z in -180..180.</summary>
    public static Vector3 QuaternionToEuler(Quaternion q)
    {
        float sinX = 2 * (q.W * q.X - q.Y * q.Z);
        if (MathF.Abs(sinX) > SineAtPole)
        {
            // Nose straight up or down: heading and roll are one turn. Read apart they would both be noise.
            float heading = MathF.Atan2(2 * (q.W * q.Y - q.X * q.Z), 1 - 2 * (q.Y * q.Y + q.Z * q.Z));
            return new Vector3(MathF.Sign(sinX) * 90, heading * ConfigConst.ANGLE, 0);
        }

        return ConfigConst.ANGLE * new Vector3(
            MathF.Asin(sinX),
            MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)),
            MathF.Atan2(2 * (q.X * q.Y + q.W * q.Z), 1 - 2 * (q.X * q.X + q.Z * q.Z)));
    }

    /// <summary>An axis without a direction leaves only the scalar part.</summary>
    public static Quaternion AngleAxis(float angle, Vector3 axis)
    {
        (float sine, float cosine) = MathF.SinCos(angle * ConfigConst.RADIAN * 0.5f);
        return new Quaternion(Vectors.Normalise(axis) * sine, cosine);
    }

    public static Quaternion QuaConj(Quaternion q) => Quaternion.Conjugate(q);

    public static Quaternion QuaInv(Quaternion q) => QuaConj(q) * (1 / q.LengthSquared());

    public static float QuaternionDot(Quaternion q1, Quaternion q2) => Quaternion.Dot(q1, q2);

    public static Quaternion QuaAdd(Quaternion q1, Quaternion q2) => q1 + q2;

    public static Quaternion QuaSub(Quaternion q1, Quaternion q2) => q1 - q2;

    public static Quaternion QuaMul(Quaternion q, float f) => q * f;

    public static Quaternion QuaMul(float f, Quaternion q) => q * f;

    public static Quaternion QuaDiv(Quaternion q, float f) => q * (1 / f);

    /// <summary>The plain blend of the components, not normalised.</summary>
    public static Quaternion QuaternionLerp(Quaternion q1, Quaternion q2, float t)
    {
        t = t.Clamp();
        return q1 * (1 - t) + q2 * t;
    }

    /// <summary>Follows the arc between the two as they are given: the long way round when their signs differ.</summary>
    public static Quaternion QuaternionSlerp(Quaternion q1, Quaternion q2, float t)
    {
        t = t.Clamp();
        float angle = MathF.Acos(QuaternionDot(q1, q2).Clamp(-1, 1));
        return angle < 0.1f
            ? QuaternionLerp(q1, q2, t)
            : QuaDiv(q1 * MathF.Sin((1 - t) * angle) + q2 * MathF.Sin(t * angle), MathF.Sin(angle));
    }

    /// <summary>The child's rotation in the space that its parent stands in.</summary>
    public static Quaternion GetChildRotation(Quaternion parRot, Quaternion childLocalRot) => parRot * childLocalRot;

    /// <summary>The child's rotation relative to its parent.</summary>
    public static Quaternion GetChildLocalRotation(Quaternion parRot, Quaternion childRot) => QuaInv(parRot) * childRot;

    /// <summary>The local time, fit for file names.</summary>
    public static string GetTimeNow(bool isMillisecond) =>
        DateTime.Now.ToString(isMillisecond ? "yyyy-MM-dd_HH_mm_ss.fff" : "yyyy-MM-dd_HH_mm_ss", CultureInfo.InvariantCulture);
}
