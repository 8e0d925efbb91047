using System.Numerics;

namespace Tovan.Core.BVH;

/// <summary>Something that a hierarchy can hold.</summary>
public abstract class BVHObject
{
    public abstract bool GetIntersection(ref BVHRay ray, ref BVHIntersectionInfo intersection);

    public abstract Vector3 GetNormal(ref BVHIntersectionInfo i);

    public abstract BVHBox GetBoundingBox();

    public abstract Vector3 GetCentroid();
}
