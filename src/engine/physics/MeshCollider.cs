namespace Tovan.Engine.Physics;

/// <summary>The shape of a mesh: its convex hull on bodies and triggers, its very triangles where it stands still.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Another mesh forgets who is being touched: the next step reports enter again, without an exit.</summary>
    public CollisionMesh? Mesh { get; set; }

    /// <summary>Static colliders may ask for the hull as well.</summary>
    public bool IsConvex { get; set; }
}
