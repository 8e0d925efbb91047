using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

public sealed partial class ArtTool
{
    /// <summary>The frame that lies on the plane through three points, tilted by pitch and roll alone: its heading stays north.</summary>
    public static RotateInfo GetPlanRotateInfo_NoTarget(Vector3 p0, Vector3 p1, Vector3 p2)
    {
        Vector3 normal = Vectors.Normalise(Vector3.Cross(p0 - p1, p0 - p2));
        if (IsZero(normal))
        {
            return default;
        }

        normal = normal.Y < 0 ? -normal : normal;
        float roll = -normal.X.Clamp(-1, 1).ASinD();
        float tilt = normal.Y.Clamp(-1, 1).ACosD();

        // The whole tilt is shared out between pitch and roll.
        float pitch = MathF.Sqrt(MathF.Max(0, tilt * tilt - roll * roll));
        Vector3 euler = new(normal.Z < 0 ? -pitch : pitch, 0, roll);
        return new RotateInfo(
            LocalToWorldMatrix4x4(Vector3.Zero, euler), WorldToLocalMatrix4x4(Vector3.Zero, euler), EulerToQuaternion(euler));
    }

    /// <summary>Lies on the plane through three points and is turned about its normal. No turn when there is no plane.</summary>
    public static Quaternion GetPlanRotate_InputAngleY(float angleY, Vector3 p0, Vector3 p1, Vector3 p2)
    {
        RotateInfo plane = GetPlanRotateInfo_NoTarget(p0, p1, p2);
        return plane.IsNone ? Quaternion.Identity : AngleAxis(angleY, plane.L2W_Dir.Vector(Vector3.UnitY)) * plane.Rotation;
    }

    /// <summary>Lies on the plane through three points and faces along a direction. No turn when there is no plane.</summary>
    public static Quaternion GetPlanRotate_InputTargetDir(Vector3 targetDir, Vector3 p0, Vector3 p1, Vector3 p2)
    {
        RotateInfo plane = GetPlanRotateInfo_NoTarget(p0, p1, p2);
        if (plane.IsNone)
        {
            return Quaternion.Identity;
        }

        Vector3 onPlane = plane.W2L_Dir.Vector(targetDir);
        float yaw = MathF.Atan2(onPlane.X, onPlane.Z) * ConfigConst.ANGLE;
        return AngleAxis(yaw, plane.L2W_Dir.Vector(Vector3.UnitY)) * plane.Rotation;
    }

    /// <summary>Faces the target without roll; absent when there is no way between the two.</summary>
    public static Quaternion? LookAt_Z(Vector3 obj_Pos, Vector3 target_Pos)
    {
        Vector3 way = target_Pos - obj_Pos;
        if (IsZero(way))
        {
            return null;
        }

        float level = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        if (level == 0)
        {
            return EulerToQuaternion(new Vector3(way.Y < 0 ? 90 : 270, 0, 0));
        }

        // Half angles straight from the sides of the triangle: no arc functions in a camera's every frame.
        float length = way.Length();
        (float sinYaw, float cosYaw) = HalfAngle(MathF.Abs(way.X) / level, way.Z / level);
        (float sinPitch, float cosPitch) = HalfAngle(MathF.Abs(way.Y) / length, level / length);
        cosYaw = way.X < 0 ? -cosYaw : cosYaw;
        cosPitch = way.Y > 0 ? -cosPitch : cosPitch;
        return new Quaternion(sinPitch * cosYaw, sinYaw * cosPitch, -sinYaw * sinPitch, cosPitch * cosYaw);
    }

    /// <summary>Turns the eyes by as much as the target moved and keeps their roll.</summary>
    public static Quaternion LookAtOffset(Vector3 eyesPoint, Vector3 targetFrom, Vector3 targetTo, Quaternion eyesStartRotation)
    {
        if (IsZero(targetFrom - targetTo))
        {
            return eyesStartRotation;
        }

        Vector3 from = targetFrom - eyesPoint;
        Vector3 to = targetTo - eyesPoint;
        Quaternion turned = eyesStartRotation * AngleAxis(Angle(from, to), Vector3.Cross(from, to));
        return EulerToQuaternion(QuaternionToEuler(turned) with { Z = QuaternionToEuler(eyesStartRotation).Z });
    }

    /// <summary>Takes the pitch out and keeps the roll: turns about the own right axis until the head is as high as it can be.</summary>
    public static Vector3 YHighestRotate(Vector3 eulerAngles)
    {
        Turn(eulerAngles, out Vector3 right, out Vector3 up, out _);
        Vector3 highest = PointProjectionToPlan(Vector3.UnitY, Vector3.Zero, right);
        if (IsZero(highest))
        {
            // Lying on its side, the head is as high whichever way it turns.
            return eulerAngles;
        }

        float angle = (Vector3.Dot(highest, up) / highest.Length()).Clamp(-1, 1).ACosD();
        Quaternion rotation = EulerToQuaternion(eulerAngles);
        Vector3 oneWay = QuaternionToEuler(AngleAxis(angle, right) * rotation);
        Vector3 otherWay = QuaternionToEuler(AngleAxis(-angle, right) * rotation);
        Turn(oneWay, out _, out Vector3 oneUp, out _);
        Turn(otherWay, out _, out Vector3 otherUp, out _);
        return oneUp.Y > otherUp.Y ? oneWay : otherWay;
    }

    /// <summary>Sine and cosine of half an angle in 0..180, from those of the whole.</summary>
    /// <remarks>The smaller one comes out of the sine: next to 0 and 180 degrees the cosine stands still in single precision.</remarks>
    private static (float Sine, float Cosine) HalfAngle(float sine, float cosine)
    {
        float greater = MathF.Sqrt((1 + MathF.Abs(cosine)) * 0.5f);
        float smaller = sine / (2 * greater);
        return cosine < 0 ? (greater, smaller) : (smaller, greater);
    }
}
