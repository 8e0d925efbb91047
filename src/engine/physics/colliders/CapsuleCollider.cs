/*
 * Builds the solver's capsule from radius, full height and axis. Changing one of these queues a
 * new placement, in which the base class calls CreateShape again with the pose on the body.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>A cylinder with round ends along one axis of its object.</summary>
public sealed class CapsuleCollider : Collider
{
    public Vector3 Centre { get; set => SetShape(ref field, value); }

    public float Radius { get; set => SetShape(ref field, value); } = 0.5f;

    /// <summary>Full length with both ends.</summary>
    public float Height { get; set => SetShape(ref field, value); } = 2;

    public CapsuleAxis Axis { get; set => SetShape(ref field, value); } = CapsuleAxis.Y;

    private protected override ColliderShape? CreateShape(in Matrix4x4 pose)
    {
        ShapeFrame frame = new(pose);
        Vector3 s = frame.Scale;
        (float along, float across) = Axis switch
        {
            CapsuleAxis.X => (s.X, MathF.Max(s.Y, s.Z)),
            CapsuleAxis.Y => (s.Y, MathF.Max(s.X, s.Z)),
            _ => (s.Z, MathF.Max(s.X, s.Y)),
        };
        // The larger of the two crosswise scales counts, since a capsule stays round.
        float radius = MathF.Max(MathF.Abs(Radius) * across, Thinnest);
        // The solver wants the length without the round ends: radius 0.5 and height 2 leave 1. At
        // a crosswise scale of 3 the radius is 1.5 and 2 - 3 is negative, so Thinnest remains,
        // almost a ball.
        float length = MathF.Max((MathF.Abs(Height) * along) - (2 * radius), Thinnest);
        // Both are positive and cannot cancel out, so one check of the sum covers both.
        if (NumberGuard.Refuses(radius + length, "size", this))
        {
            return null;
        }

        // The solver's capsules stand upright.
        JMatrix lay = Axis switch
        {
            CapsuleAxis.X => JMatrix.CreateRotationZ(MathF.PI / 2),
            CapsuleAxis.Y => JMatrix.Identity,
            _ => JMatrix.CreateRotationX(MathF.PI / 2),
        };
        // Lay acts first, tipping the upright capsule onto its axis, then the object's own turn.
        return new ColliderShape(this, new CapsuleShape(radius, length), Vector3.Transform(Centre, pose), frame.Turn * lay);
    }
}
