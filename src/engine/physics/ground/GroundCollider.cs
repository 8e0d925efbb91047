using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Physics;

/// <summary>One tile of the ground. Its object stands at the tile's corner with the smallest x and z, on a multiple of half the tile size.</summary>
public sealed class GroundCollider : Collider
{
    private Vector3 _corner;

    public GroundHeights? Heights { get; set => SetShape(ref field, value); }

    public override Bounds Bounds
    {
        get
        {
            Vector3 corner = Transform.Position;
            (float low, float high) = Heights is { } heights ? heights.Range : (0, 0);
            return Bounds.FromMinMax(corner + new Vector3(0, low, 0), corner + new Vector3(GroundHeights.TileSize, high, GroundHeights.TileSize));
        }
    }

    /// <summary>Straight up or down: near enough for ground.</summary>
    public override Vector3 ClosestPoint(Vector3 point)
    {
        Simulation.Sync();
        return Simulation.Ground.HeightAt(point.X, point.Z, out float height) && height < point.Y ? point with { Y = height } : point;
    }

    private protected override ColliderShape? CreateShape(in Matrix4x4 pose) => null;

    private protected override void Place()
    {
        _corner = Transform.Position;
        if (Heights is { } heights && !NumberGuard.Refuses(_corner, "position", this))
        {
            Simulation.Ground.Add(this, heights, _corner);
        }
    }

    private protected override void Remove() => Simulation.Ground.Remove(this);

    private protected override void MoveTo(Vector3 position, Quaternion rotation)
    {
        if (position != _corner)
        {
            QueuePlacement();
        }
    }
}
