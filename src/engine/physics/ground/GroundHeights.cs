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

    /// <summary>Cells along one side of a block, whose lowest and highest point let long rays jump over it.</summary>
    internal const int BlockCells = 16;

    internal const int Blocks = Cells / BlockCells;

    /// <param name="heights">Metres above the tile's object: <see cref="Samples"/> rows toward z, each toward x.</param>
    public GroundHeights(float[] heights)
    {
        if (heights.Length != Samples * Samples)
        {
            throw new ArgumentException($"A ground tile has {Samples} x {Samples} heights, not {heights.Length}.", nameof(heights));
        }

        Values = heights;
        for (int z = 0; z < Blocks; z++)
        {
            for (int x = 0; x < Blocks; x++)
            {
                MeasureBlock(x, z);
            }
        }

        Range = (Ranges.Min(static r => r.Low), Ranges.Max(static r => r.High));
    }

    /// <summary>The lowest and the highest point.</summary>
    public (float Low, float High) Range { get; }

    internal float[] Values { get; }

    internal (float Low, float High)[] Ranges { get; } = new (float, float)[Blocks * Blocks];

    private void MeasureBlock(int blockX, int blockZ)
    {
        float low = float.PositiveInfinity;
        float high = float.NegativeInfinity;
        for (int z = 0; z <= BlockCells; z++)
        {
            int row = (((blockZ * BlockCells) + z) * Samples) + (blockX * BlockCells);
            foreach (float height in Values.AsSpan(row, BlockCells + 1))
            {
                if (!float.IsFinite(height))
                {
                    throw new ArgumentException("Ground heights must be finite numbers.");
                }

                low = MathF.Min(low, height);
                high = MathF.Max(high, height);
            }
        }

        Ranges[(blockZ * Blocks) + blockX] = (low, high);
    }
}
