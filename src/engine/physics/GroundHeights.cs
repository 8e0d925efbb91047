namespace Tovan.Engine.Physics;

/// <summary>The heights of one ground tile, ready for the physics. Make it on any thread: adding it to the world then costs nothing.</summary>
public sealed class GroundHeights
{
    /// <summary>Metres along one side of a tile.</summary>
    public const float TileSize = 1280;

    public const int Cells = 256;

    public const float CellSize = TileSize / Cells;

    /// <summary>Heights along one side: neighbours share their border.</summary>
    public const int Samples = Cells + 1;

    /// <param name="heights">Metres above the tile's own height, <see cref="Samples"/> rows toward z, each toward x.</param>
    public GroundHeights(float[] heights)
    {
        if (heights.Length != Samples * Samples)
        {
            throw new ArgumentException($"A ground tile has {Samples} x {Samples} heights, not {heights.Length}.", nameof(heights));
        }

        Values = heights;
    }

    internal float[] Values { get; }
}
