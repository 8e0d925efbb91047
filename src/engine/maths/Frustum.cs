using System.Numerics;

namespace Tovan.Engine.Maths;

/// <summary>The six planes of what a camera sees. Normals point inward: a point is inside where normal * point + D is not negative.</summary>
public readonly record struct Frustum(Plane Left, Plane Right, Plane Bottom, Plane Top, Plane Near, Plane Far)
{
    /// <summary>From world to clip space for row vectors, with a depth from -1 to 1.</summary>
    public static Frustum FromViewProjection(in Matrix4x4 m)
    {
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41);
        Vector4 y = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 z = new(m.M13, m.M23, m.M33, m.M43);
        Vector4 w = new(m.M14, m.M24, m.M34, m.M44);
        return new Frustum(Unit(w + x), Unit(w - x), Unit(w + y), Unit(w - y), Unit(w + z), Unit(w - z));
    }

    /// <summary>The planes that a camera at this pose would have. The field of view is the upright one.</summary>
    public static Frustum FromPose(Vector3 position, Quaternion rotation, float fieldOfViewDegrees, float aspect, float near, float far)
    {
        Vector3 right = Vector3.Transform(Vector3.UnitX, rotation);
        Vector3 up = Vector3.Transform(Vector3.UnitY, rotation);
        Vector3 forward = Vector3.Transform(Vector3.UnitZ, rotation);
        float halfHeight = MathF.Tan(fieldOfViewDegrees * 0.5f * MathEx.DegreesToRadians);
        float halfWidth = halfHeight * aspect;
        return new Frustum(
            Through(position, forward * halfWidth + right),
            Through(position, forward * halfWidth - right),
            Through(position, forward * halfHeight + up),
            Through(position, forward * halfHeight - up),
            Through(position + forward * near, forward),
            Through(position + forward * far, -forward));
    }

    /// <summary>Never wrong about a box in sight; a box near a corner may be taken for one.</summary>
    public bool Sees(in Bounds box) =>
        IsBefore(Left, box) && IsBefore(Right, box) && IsBefore(Bottom, box) && IsBefore(Top, box) && IsBefore(Near, box) && IsBefore(Far, box);

    private static bool IsBefore(in Plane plane, in Bounds box) =>
        Plane.DotCoordinate(plane, box.Centre) + Vector3.Dot(Vector3.Abs(plane.Normal), box.Extents) >= 0;

    private static Plane Unit(Vector4 plane) => Plane.Normalize(new Plane(plane));

    private static Plane Through(Vector3 point, Vector3 normal)
    {
        Vector3 unit = Vector3.Normalize(normal);
        return new Plane(unit, -Vector3.Dot(unit, point));
    }
}
