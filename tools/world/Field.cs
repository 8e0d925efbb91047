using System.Numerics;

namespace Tovan.WorldTool;

/// <summary>The square of the land that one kind of match is driven in, and its division.</summary>
/// <param name="World">Names the files.</param>
/// <param name="Half">Metres from the middle to the edges.</param>
/// <param name="Cells">To each side. They count from the south-western one, eastwards, then northwards.</param>
/// <param name="BlockSide">Cells along a side of the blocks that matches take place in.</param>
/// <param name="Blocks">By their south-western cell. The first is where new players begin.</param>
internal sealed record Field(string World, Vector2 Middle, float Half, int Cells, int BlockSide, int[] Blocks, int Shops)
{
    private static readonly Vector2 s_battle = new(-1920, 640);

    public static readonly Field[] All =
    [
        new("mena", s_battle, 3200, 6, 3, [9, 0, 2, 8, 12, 15, 19], 9),
        new("desert", s_battle, 3200, 10, 4, [22, 24, 42, 44], 9),
        new("competition", s_battle, 3200, 10, 4, [22, 24, 42, 44], 4),
        new("freeroam", default, 1856, 10, 10, [0], 9),
    ];

    public float CellSide => 2 * Half / Cells;

    public Vector2 MiddleOf(int cell) => Middle - new Vector2(Half) + (new Vector2((cell % Cells) + 0.5f, (cell / Cells) + 0.5f) * CellSide);

    public Vector2 MiddleOfBlock(int block) => MiddleOf(block) + new Vector2((BlockSide - 1) * CellSide / 2);

    /// <summary>Columns of a block from the west.</summary>
    public IEnumerable<int> CellsOf(int block, int firstColumn, int columns) =>
        from row in Enumerable.Range(0, BlockSide) from column in Enumerable.Range(firstColumn, columns) select block + (row * Cells) + column;

    public int CellOf(Vector2 at)
    {
        Vector2 part = (at - Middle + new Vector2(Half)) / CellSide;
        return (Math.Clamp((int)part.Y, 0, Cells - 1) * Cells) + Math.Clamp((int)part.X, 0, Cells - 1);
    }

    /// <summary>Some metres from the edge at least.</summary>
    public bool Holds(Vector2 at, float margin = 20) => MathF.Abs(at.X - Middle.X) < Half - margin && MathF.Abs(at.Y - Middle.Y) < Half - margin;
}
