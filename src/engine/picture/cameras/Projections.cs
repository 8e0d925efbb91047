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
}
