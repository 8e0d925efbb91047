using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Physics;

/// <summary>The shape of a mesh: its convex hull on bodies and triggers, its very triangles where it stands still.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Another mesh forgets who is being touched: the next step reports enter again, without an exit.</summary>
    public Mesh? Mesh
    {
        get;
        set
        {
            if (!ReferenceEquals(field, value))
            {
                field = value;
                OnReshaped();
                Touches.Forget(this, isSwitchedOff: false);
                QueuePlacement();
            }
        }
    }

    /// <summary>Static colliders may ask for the hull as well.</summary>
    public bool IsConvex { get; set => SetShape(ref field, value); }

    /// <summary>Metres that a body which pushes sideways meets it farther down than everything else does. A car with much clearance would run over a low one, or let it through below.</summary>
    public float Skirt { get; set => SetShape(ref field, value); }

    private protected override ColliderShape? CreateShape(in Matrix4x4 pose) =>
        Mesh && MeshHulls.Hull(Mesh, isMoving: Owner) is { } hull
            ? new ColliderShape(this, hull.Clone(), Vector3.Transform(Vector3.Zero, pose), ShapeFrame.Linear(pose))
            : null;

    private protected override ColliderShape? CreateSkirt(in Matrix4x4 pose)
    {
        if (Skirt <= 0 || !Mesh)
        {
            return null;
        }

        // Its top stays where it is.
        Bounds box = Mesh.Bounds;
        float height = box.Size.Y * new ShapeFrame(pose).Scale.Y;
        return CreateShape(Matrix4x4.CreateScale(1, 1 + (Skirt / MathF.Max(height, Thinnest)), 1, box.Max) * pose);
    }

    private protected override MeshPatches? FindPatches() => !IsConvex && Mesh && MeshPatches.Of(Mesh) is { Patches.Count: > 0 } patches ? patches : null;
}
