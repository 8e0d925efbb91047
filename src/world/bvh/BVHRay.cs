using System.Numerics;

namespace Tovan.Core.BVH;

/// <summary>A ray; distances along it count in lengths of its direction.</summary>
public sealed class BVHRay(Vector3 o, Vector3 d)
{
    public Vector3 origin = o;
    public Vector3 dir = d;
}
