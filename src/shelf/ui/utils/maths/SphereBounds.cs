using System.Numerics;
using Tovan.Engine.Maths;

namespace QaviFramework;

/// <summary>A ball around a thing. What just touches counts as meeting.</summary>
public record struct SphereBounds(Vector3 Center, float Radius)
{
    public readonly bool Intersects(SphereBounds bounds)
    {
        float reach = Radius + bounds.Radius;
        return Vector3.DistanceSquared(Center, bounds.Center) <= reach * reach;
    }

    public readonly bool Intersects(Bounds bounds) => bounds.SquaredDistance(Center) <= Radius * Radius;
}
