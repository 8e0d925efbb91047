namespace Tovan.Engine.Picture;

/// <summary>One square of the land in one of the sizes, and the layer of the tables that holds it.</summary>
public sealed class GroundSquare
{
    /// <summary>Halvings from the largest squares.</summary>
    public int Level;

    /// <summary>In squares of its own size from the origin.</summary>
    public int Column;

    public int Row;

    /// <summary>-1 until its tables are on the graphics card.</summary>
    public int Layer = -1;

    public long LastUsed;

    public float Lowest;

    public float Highest;

    /// <summary>Set on the thread that builds, read on the main thread after it was handed over.</summary>
    public GroundTables? Built;

    public bool IsReady => Layer >= 0;

    public float Size => GroundTables.SmallestSize * (1 << (GroundTables.Levels - 1 - Level));

    public float West => Column * Size;

    public float South => Row * Size;
}
