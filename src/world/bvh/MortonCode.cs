using System.Numerics;

namespace Tovan.Core.BVH;

/// <summary>Codes of places within the unit cube.</summary>
public static class MortonCode
{
    /// <summary>Bits are taken in turn from x, y and z.</summary>
    public static uint CalculateMortonCode3D(Vector3 u) =>
        (ExpandBits3D(Quantise(u.X, 1024)) << 2) | (ExpandBits3D(Quantise(u.Y, 1024)) << 1) | ExpandBits3D(Quantise(u.Z, 1024));

    /// <summary>Bits are taken in turn from x and z.</summary>
    public static uint CalculateMortonCode2D(Vector3 u) => (ExpandBits2D(Quantise(u.X, 65536)) << 1) | ExpandBits2D(Quantise(u.Z, 65536));

    /// <summary>Moves bit k of ten to bit 3k.</summary>
    public static uint ExpandBits3D(uint v)
    {
        v = (v * 0x00010001) & 0xFF0000FF;
        v = (v * 0x00000101) & 0x0F00F00F;
        v = (v * 0x00000011) & 0xC30C30C3;
        return (v * 0x00000005) & 0x49249249;
    }

    /// <summary>Moves bit k of sixteen to bit 2k.</summary>
    public static uint ExpandBits2D(uint v)
    {
        v = (v | (v << 8)) & 0x00FF00FF;
        v = (v | (v << 4)) & 0x0F0F0F0F;
        v = (v | (v << 2)) & 0x33333333;
        return (v | (v << 1)) & 0x55555555;
    }

    /// <summary>A flat scene divides zero by zero; that axis then counts as 0.</summary>
    private static uint Quantise(float u, int steps) => float.IsNaN(u) ? 0 : (uint)Math.Clamp(u * steps, 0, steps - 1);
}
