using System.Numerics;

namespace Tovan.Core.BVH;

/// <summary>Where a ray hit which object.</summary>
public sealed class BVHIntersectionInfo
{
    public float length;
    public BVHObject? obj;
    public Vector3 hitPoint;
}
