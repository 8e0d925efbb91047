using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovan.Engine.Picture;

/// <summary>One copy of a mesh in the world: three rows of its matrix and a tint, whose last number says how much sun reaches it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Instance
{
    public const int Size = 64;

    /// <summary>In place of the sun's share: neither dunes nor things shade it.</summary>
    public const float NeverShaded = 2;

    public Vector4 RowX;
    public Vector4 RowY;
    public Vector4 RowZ;
    public Vector4 Tint;

    public Instance(in Matrix4x4 m, Vector4 tint)
    {
        RowX = new Vector4(m.M11, m.M21, m.M31, m.M41);
        RowY = new Vector4(m.M12, m.M22, m.M32, m.M42);
        RowZ = new Vector4(m.M13, m.M23, m.M33, m.M43);
        Tint = tint;
    }

    public readonly Vector3 Position => new(RowX.W, RowY.W, RowZ.W);
}
