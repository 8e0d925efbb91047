using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Tovan.Engine.Physics;

/// <summary>A box along the axes of its object.</summary>
public sealed class BoxCollider : Collider
{
    public Vector3 Centre { get; set => SetShape(ref field, value); }

    /// <summary>Full edges in metres, before the object's scale.</summary>
    public Vector3 Size { get; set => SetShape(ref field, value); } = Vector3.One;

    private protected override ColliderShape? CreateShape(in Matrix4x4 pose)
    {
        ShapeFrame frame = new(pose);
        Vector3 size = Vector3.Max(Vector3.Abs(Size * frame.Scale), new Vector3(Thinnest));
        if (NumberGuard.Refuses(size, "size", this))
        {
            return null;
        }

        return new ColliderShape(this, new BoxShape(size.X, size.Y, size.Z), Vector3.Transform(Centre, pose), frame.Turn);
    }
}
