using System.Collections.Concurrent;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.World;

/// <summary>What cars drive on in one square of the world. Its object stands at the square's corner with the smallest x and z.</summary>
public sealed class GroundTile : Component
{
    private static readonly ConcurrentDictionary<Vector2, Lazy<GroundHeights>> s_heights = [];

    /// <summary>Measures all tiles on other threads: a car at speed must not wait for the next one. Whoever needs one sooner measures it himself.</summary>
    internal static void MeasureAll(Land land)
    {
        s_heights.Clear();
        Parallel.For(0, WorldLand.TilesAcross * WorldLand.TilesAcross, i =>
            _ = HeightsAt(land, (new Vector2(i % WorldLand.TilesAcross, i / WorldLand.TilesAcross) * GroundHeights.TileSize) - new Vector2(WorldLand.HalfSide)).Value);
    }

    /// <summary>The same for a single tile that lies between those.</summary>
    internal static void Measure(Vector2 corner) => Task.Run(() => _ = HeightsAt(WorldLand.Land, corner).Value);

    protected override void OnCreated()
    {
        // The land is measured as soon as it is made.
        _ = WorldLand.Things;
        SceneObject.AddComponent<GroundCollider>().Heights = HeightsAt(WorldLand.Land, Vectors.OnMap(Transform.Position)).Value;
    }

    private static Lazy<GroundHeights> HeightsAt(Land land, Vector2 corner) => s_heights.GetOrAdd(corner, _ => new Lazy<GroundHeights>(() =>
    {
        float[] heights = new float[GroundHeights.Samples * GroundHeights.Samples];
        land.SampleHeights(corner.X, corner.Y, GroundHeights.CellSize, GroundHeights.Samples, GroundHeights.Samples, heights);
        return new GroundHeights(heights);
    }));
}
