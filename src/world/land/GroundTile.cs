using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.World;

/// <summary>What cars drive on in one square of the world. Its object stands at the square's corner with the smallest x and z.</summary>
public sealed class GroundTile : Component
{
    private static Lazy<GroundHeights>[] s_heights = [];

    /// <summary>Measures all tiles on other threads: a car at speed must not wait for the next one. Whoever needs one sooner measures it himself.</summary>
    internal static void MeasureAll(Land land)
    {
        Lazy<GroundHeights>[] heights = new Lazy<GroundHeights>[WorldLand.TilesAcross * WorldLand.TilesAcross];
        for (int i = 0; i < heights.Length; i++)
        {
            Vector2 corner = new Vector2(i % WorldLand.TilesAcross, i / WorldLand.TilesAcross) * GroundHeights.TileSize - new Vector2(WorldLand.HalfSide);
            heights[i] = new Lazy<GroundHeights>(() => Measure(land, corner));
        }

        s_heights = heights;
        Parallel.ForEach(heights, static tile => _ = tile.Value);
    }

    protected override void OnCreated()
    {
        // The land is measured as soon as it is made.
        _ = WorldLand.Things;
        Vector3 corner = (Transform.Position + new Vector3(WorldLand.HalfSide, 0, WorldLand.HalfSide)) / GroundHeights.TileSize;
        SceneObject.AddComponent<GroundCollider>().Heights = s_heights[((int)MathF.Round(corner.Z) * WorldLand.TilesAcross) + (int)MathF.Round(corner.X)].Value;
    }

    private static GroundHeights Measure(Land land, Vector2 corner)
    {
        float[] heights = new float[GroundHeights.Samples * GroundHeights.Samples];
        land.SampleHeights(corner.X, corner.Y, GroundHeights.CellSize, GroundHeights.Samples, GroundHeights.Samples, heights);
        return new GroundHeights(heights);
    }
}
