namespace Tovan.Core.BVH;

/// <summary>How a box lies to a frustum.</summary>
public enum IntersectResult
{
    Outside = 0,
    Inside = 1,
    Intersect = 2,
}
