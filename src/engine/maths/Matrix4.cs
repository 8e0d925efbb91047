using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovan.Engine.Maths;

/// <summary>A matrix of four columns for column vectors: a * b applies b first. Files hold it column by column.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Matrix4(Vector4 C0, Vector4 C1, Vector4 C2, Vector4 C3)
{
    public static Matrix4 Identity => new(Vector4.UnitX, Vector4.UnitY, Vector4.UnitZ, Vector4.UnitW);

    public Vector3 Translation => C3.AsVector3();

    public float this[int row, int column] => Column(column)[row];

    public Vector4 Column(int index) => index switch
    {
        0 => C0,
        1 => C1,
        2 => C2,
        3 => C3,
        _ => throw new ArgumentOutOfRangeException(nameof(index)),
    };

    /// <summary>Zero for a matrix that cannot be undone.</summary>
    public Matrix4 Inverse => Matrix4x4.Invert(ToNumerics(), out Matrix4x4 inverse) ? FromNumerics(inverse) : default;

    public static Matrix4 Translate(Vector3 by) => new(Vector4.UnitX, Vector4.UnitY, Vector4.UnitZ, new Vector4(by, 1));

    public static Matrix4 Scale(Vector3 by) => new(new(by.X, 0, 0, 0), new(0, by.Y, 0, 0), new(0, 0, by.Z, 0), Vector4.UnitW);

    public static Matrix4 Rotate(Quaternion by) => FromNumerics(Matrix4x4.CreateFromQuaternion(by));

    /// <summary>Scales, then turns, then moves.</summary>
    public static Matrix4 Trs(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Matrix4 turn = Rotate(rotation);
        return new Matrix4(turn.C0 * scale.X, turn.C1 * scale.Y, turn.C2 * scale.Z, new Vector4(position, 1));
    }

    /// <summary>.NET multiplies rows from the left, so its rows are our columns and the numbers stay where they are in memory.</summary>
    public static Matrix4 FromNumerics(in Matrix4x4 matrix) => Unsafe.BitCast<Matrix4x4, Matrix4>(matrix);

    public Matrix4x4 ToNumerics() => Unsafe.BitCast<Matrix4, Matrix4x4>(this);

    public static Matrix4 operator *(in Matrix4 a, in Matrix4 b) => FromNumerics(b.ToNumerics() * a.ToNumerics());

    public static Vector4 operator *(in Matrix4 m, Vector4 v) => m.C0 * v.X + m.C1 * v.Y + m.C2 * v.Z + m.C3 * v.W;

    /// <summary>With translation.</summary>
    public Vector3 Point(Vector3 point) => (this * new Vector4(point, 1)).AsVector3();

    /// <summary>Without translation.</summary>
    public Vector3 Vector(Vector3 vector) => (this * new Vector4(vector, 0)).AsVector3();
}
