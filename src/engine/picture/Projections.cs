using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>The way from the left-handed world to OpenGL's picture. The mirror sits here and nowhere else.</summary>
public static class Projections
{
    /// <summary>World to camera, x right, y up, looking along -z as OpenGL has it. Cameras and the sun use it alike.</summary>
    public static Matrix4x4 View(Vector3 position, Quaternion rotation)
    {
        Matrix4x4 turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(rotation));
        return Matrix4x4.CreateTranslation(-position) * turn * Matrix4x4.CreateScale(1, 1, -1);
    }

    /// <summary>Depth from -1 to 1.</summary>
    public static Matrix4x4 Perspective(float fieldOfViewDegrees, float aspect, float near, float far)
    {
        float y = 1 / MathF.Tan(fieldOfViewDegrees * MathF.PI / 360);
        return new Matrix4x4(
            y / aspect, 0, 0, 0,
            0, y, 0, 0,
            0, 0, (far + near) / (near - far), -1,
            0, 0, 2 * far * near / (near - far), 0);
    }

    /// <summary>Depth from -1 to 1; <paramref name="halfHeight"/> in metres.</summary>
    public static Matrix4x4 Orthographic(float halfHeight, float aspect, float near, float far) => new(
        1 / (halfHeight * aspect), 0, 0, 0,
        0, 1 / halfHeight, 0, 0,
        0, 0, -2 / (far - near), 0,
        0, 0, -(far + near) / (far - near), 1);

    /// <summary>Left, right, bottom, top, near, far; normals point inward, and a point is inside where normal * point + D is not negative.</summary>
    public static void FrustumPlanes(in Matrix4x4 m, Span<Plane> into)
    {
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41);
        Vector4 y = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 z = new(m.M13, m.M23, m.M33, m.M43);
        Vector4 w = new(m.M14, m.M24, m.M34, m.M44);
        into[0] = Plane.Normalize(new Plane(w + x));
        into[1] = Plane.Normalize(new Plane(w - x));
        into[2] = Plane.Normalize(new Plane(w + y));
        into[3] = Plane.Normalize(new Plane(w - y));
        into[4] = Plane.Normalize(new Plane(w + z));
        into[5] = Plane.Normalize(new Plane(w - z));
    }

    /// <summary>The planes that a camera at this pose would have.</summary>
    public static void FrustumPlanes(Vector3 position, Quaternion rotation, float fieldOfViewDegrees, float aspect, float far, Span<Plane> into) =>
        FrustumPlanes(View(position, rotation) * Perspective(fieldOfViewDegrees, aspect, 0.1f, far), into);

    public static bool SeesSphere(ReadOnlySpan<Plane> planes, Vector3 centre, float radius)
    {
        foreach (ref readonly Plane plane in planes)
        {
            if (Plane.DotCoordinate(plane, centre) < -radius)
            {
                return false;
            }
        }

        return true;
    }

    public static bool SeesBox(ReadOnlySpan<Plane> planes, Vector3 low, Vector3 high)
    {
        foreach (ref readonly Plane plane in planes)
        {
            Vector3 farthest = new(
                plane.Normal.X > 0 ? high.X : low.X,
                plane.Normal.Y > 0 ? high.Y : low.Y,
                plane.Normal.Z > 0 ? high.Z : low.Z);
            if (Plane.DotCoordinate(plane, farthest) < 0)
            {
                return false;
            }
        }

        return true;
    }
}
