namespace Tovan.Core.BVH;

/// <summary>How places become codes along a curve that keeps neighbours together.</summary>
public enum MortonCodeType
{
    /// <summary>10 bits for each of x, y and z.</summary>
    Bit32_3D = 0,

    /// <summary>16 bits for each of x and z; for what stands on the ground.</summary>
    Bit32_2D = 1,
}
