/*
 * Wraps a trigger's shape as an entry that a Jitter2 tree can find by box or by ray, at the pose
 * last given to MoveTo.
 */
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>A trigger's place in the tree of triggers, which the solver never sees.</summary>
internal sealed class TriggerProxy(Collider collider, ColliderShape shape) : IDynamicTreeProxy, IRayCastable
{
    /// <summary>
    /// Changes only in MoveTo, together with the pose, so both describe the same place.
    /// </summary>
    private JBoundingBox _box;

    public Collider Collider { get; } = collider;

    public ColliderShape Shape { get; } = shape;

    public JVector Position { get; private set; }

    public JQuaternion Rotation { get; private set; } = JQuaternion.Identity;

    public int SetIndex { get; set; } = -1;

    public int NodePtr { get; set; }

    public JVector Velocity => default;

    public JBoundingBox WorldBoundingBox => _box;

    public void MoveTo(in JVector position, in JQuaternion rotation)
    {
        Position = position;
        Rotation = rotation;
        Shape.CalculateBoundingBox(rotation, position, out _box);
    }

    public bool RayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        // The shape casts in its own space, so the ray is moved and turned into it. Turning keeps
        // lengths, so lambda also holds for the world ray; only the normal must be turned back.
        JVector localOrigin = JVector.ConjugatedTransform(origin - Position, Rotation);
        JVector localDirection = JVector.ConjugatedTransform(direction, Rotation);
        bool isHit = Shape.LocalRayCast(localOrigin, localDirection, out normal, out lambda);
        normal = JVector.Transform(normal, Rotation);
        return isHit;
    }
}
