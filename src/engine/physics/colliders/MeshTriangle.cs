using Jitter2.Collision.Shapes;

namespace Tovan.Engine.Physics;

/// <summary>One triangle of a mesh that stands still.</summary>
internal sealed class MeshTriangle(Collider collider, TriangleMesh mesh, int index) : TriangleShape(mesh, index), ISolidShape
{
    public Collider Collider { get; } = collider;
}
