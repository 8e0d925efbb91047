using Tovan.Engine.Terrain;

namespace Tovan.Terrain;

/// <summary>Heights, slopes, roads and sunlight of one square of the land, and the layer of the tables that holds them.</summary>
public sealed class HeightPage
{
    /// <summary>Samples along a side.</summary>
    public required int Size;

    /// <summary>In samples from the terrain's corner.</summary>
    public required int X;

    public required int Y;

    /// <summary>-1 until its tables are on the graphics card.</summary>
    public int Layer = -1;

    public long LastUsed;

    /// <summary>A node has it: it must stay.</summary>
    public bool IsHeld;

    public float Lowest;

    public float Highest;

    /// <summary>Set on the thread that builds, read on the main thread after it was handed over.</summary>
    internal PageTables? Built;

    public bool IsReady => Layer >= 0;

    /// <summary>Metres along a side.</summary>
    public float Metres => Size * Land.CellSize;

    public float West => HeightPages.Corner + (X * Land.CellSize);

    public float South => HeightPages.Corner + (Y * Land.CellSize);
}
