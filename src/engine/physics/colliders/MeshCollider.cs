using System.Numerics;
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

    private protected override ColliderShape? CreateShape(in Matrix4x4 pose) =>
        Mesh && MeshHulls.Hull(Mesh, isMoving: Owner) is { } hull
            ? new ColliderShape(this, hull.Clone(), Vector3.Transform(Vector3.Zero, pose), ShapeFrame.Linear(pose))
            : null;

    private protected override MeshPatches? FindPatches() => !IsConvex && Mesh && MeshPatches.Of(Mesh) is { Patches.Count: > 0 } patches ? patches : null;
}
