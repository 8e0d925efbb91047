using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>Triangles to collide with. The convex hull is made once per mesh and shared.</summary>
public sealed class CollisionMesh(Vector3[] vertices, int[] triangles) : EngineObject
{
    public ReadOnlySpan<Vector3> Vertices => vertices;

    /// <summary>Three indices for each triangle, clockwise seen from outside.</summary>
    public ReadOnlySpan<int> Triangles => triangles;
}
