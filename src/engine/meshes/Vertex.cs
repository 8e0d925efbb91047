using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovan.Engine.Picture;

/// <summary>One corner of a mesh, laid out as the graphics card reads it.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex
{
    public Vector3 Position;
    public Vector3 Normal;

    /// <summary>Origin at the lower left of a picture.</summary>
    public Vector2 Uv;

    /// <summary>Red in the lowest byte, alpha in the highest; see <see cref="Pack"/>.</summary>
    public uint Colour;

    /// <summary>Four bytes from the lowest: roughness, reflection, glow, openness to the sky.</summary>
    public uint Surface;

    /// <summary>Bytes.</summary>
    public const int Size = 40;

    /// <summary>Four numbers of 0 to 1 as bytes, the first in the lowest.</summary>
    public static uint Pack(float x, float y, float z, float w = 1) =>
        Byte(x) | (Byte(y) << 8) | (Byte(z) << 16) | (Byte(w) << 24);

    /// <summary>From a colour as it is written in text: 0xRRGGBB.</summary>
    public static uint PackRgb(int rgb) =>
        (uint)((rgb >> 16) & 0xFF) | (uint)(rgb & 0xFF00) | (uint)((rgb & 0xFF) << 16) | 0xFF000000;

    private static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
