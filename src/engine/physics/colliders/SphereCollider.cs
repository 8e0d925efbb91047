/*
 * Builds a solver sphere from a centre and a radius; both setters go through SetShape.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>A ball; it stays round and takes the largest scale of its object.</summary>
public sealed class SphereCollider : Collider
{
    public Vector3 Centre { get; set => SetShape(ref field, value); }

    public float Radius { get; set => SetShape(ref field, value); } = 0.5f;

    private protected override ColliderShape? CreateShape(in Matrix4x4 pose)
    {
        Vector3 scale = new ShapeFrame(pose).Scale;
        // Radius 0.5 under scale (1, 2, 3) becomes 1.5. A negative radius counts as positive, and
        // Thinnest is the floor for a zero one.
        float radius = MathF.Max(MathF.Abs(Radius) * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)), Thinnest);
        if (NumberGuard.Refuses(radius, "radius", this))
        {
            return null;
        }

        return new ColliderShape(this, new SphereShape(radius), Vector3.Transform(Centre, pose), JMatrix.Identity);
    }
}
