using System.Numerics;
using Tovan.Engine;

namespace Tovan.Core.BVH;

/// <summary>A plain box with the caller's number for what is in it.</summary>
public class BVHAABBObject(Vector3 min, Vector3 max) : BVHObject
{
    public int IdInScene;
    public BVHBox aabb = new(min, max);

    public override BVHBox GetBoundingBox() => aabb;

    public override Vector3 GetCentroid() => aabb.Center;

    public override bool GetIntersection(ref BVHRay ray, ref BVHIntersectionInfo intersection)
    {
        if (!aabb.Intersect(ray, out float near, out _))
        {
            return false;
        }

        intersection.obj = this;
        intersection.hitPoint = ray.origin + (ray.dir * near);
        intersection.length = near;
        return true;
    }

    public override Vector3 GetNormal(ref BVHIntersectionInfo i)
    {
        Vector3 fromMin = i.hitPoint - aabb.min;
        for (int axis = 0; axis < 3; axis++)
        {
            if (fromMin[axis] == 0)
            {
                return Along(axis, -1);
            }
        }

        for (int axis = 0; axis < 3; axis++)
        {
            if (fromMin[axis] == aabb.extent[axis])
            {
                return Along(axis, 1);
            }
        }

        Log.Error("Wrong situation!");
        return Vector3.Zero;
    }

    private static Vector3 Along(int axis, float length)
    {
        Vector3 normal = default;
        normal[axis] = length;
        return normal;
    }
}
