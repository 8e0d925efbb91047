using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>The convex shape of a collider, placed on its body.</summary>
internal sealed class ColliderShape(Collider collider, RigidBodyShape shape, Vector3 offset, JMatrix turn)
    : TransformedShape(shape, offset.ToSolver(), turn), ISolidShape
{
    public Collider Collider { get; } = collider;

    public bool IsSkirt => ReferenceEquals(this, Collider.SkirtShape);

    /// <summary>The solver counts from the centre of mass, objects from their origin.</summary>
    public void ShiftBy(Vector3 centreOfMass) => Translation = (offset - centreOfMass).ToSolver();
}
