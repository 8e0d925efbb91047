/*
 * Shows the part of a long grid that is in view, working out each cell's place from its index
 * alone. Init stores the provider and the count; ShowRows then frees the cells that left the view,
 * asks the provider for those that came in and places them all. Lines follow one another along the
 * scrolling axis, and 1 - Axis is the direction across. Rows holds the shown cells in ascending
 * order of Index, and ShowRows depends on that order.
 */
using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>A grid of any length with cells of one size.</summary>
public class RecycledGrid : RecycledView
{
    private Func<RecycledGrid, int, int, int, ListRow?>? _provider;
    private int _fixedCount;

    /// <summary>Across the way it scrolls, 0 lets the fixed number of cells share all the room.</summary>
    public Vector2 CellSize { get; set; } = new(200);

    /// <summary>Cells side by side across the way it scrolls; 0: as many as fit.</summary>
    public int FixedCount
    {
        get => _fixedCount;
        set
        {
            _fixedCount = value;
            if (IsInitialised)
            {
                Redraw();
            }
        }
    }

    /// <summary>
    /// The last cell needs no gap after it, hence the added Spacing: 620 of room holds three cells
    /// of 200 with gaps of 10. The 0.01 keeps rounding from losing a cell that just fits. At least
    /// 1, since other members divide by it.
    /// </summary>
    public int CellsPerLine => _fixedCount > 0
        ? _fixedCount
        : Math.Max(1, (int)((AcrossLength + Spacing + 0.01f) / Math.Max(1, CellSize[1 - Axis] + Spacing)));

    /// <summary>
    /// Rounds up: 10 cells at 4 per line make 3 lines.
    /// </summary>
    public int LineCount => (Count + CellsPerLine - 1) / CellsPerLine;

    /// <summary>
    /// The last line has no gap after it; an empty grid would come out negative, so it is held at
    /// zero.
    /// </summary>
    private protected override float ContentLength =>
        Math.Max(0, (LineCount * Step) - Spacing) + (IsHorizontal ? Padding.Across : Padding.Down);

    private float AcrossLength => Scroll.View.Rect.Size[1 - Axis] - (IsHorizontal ? Padding.Down : Padding.Across);

    private float Step => CellSize[Axis] + Spacing;

    /// <summary>
    /// Three fixed cells with gaps of 10 in 620 of room are 200 each.
    /// </summary>
    private float CellAcross => CellSize[1 - Axis] > 0 || _fixedCount <= 0
        ? CellSize[1 - Axis]
        : Math.Max(1, (AcrossLength - ((_fixedCount - 1) * Spacing)) / _fixedCount);

    /// <summary>
    /// Content shorter than the view is moved by the alignment; longer content starts right after
    /// the padding.
    /// </summary>
    private float Lead => (IsHorizontal ? Padding.Left : Padding.Top) + (Math.Max(0, ViewLength - ContentLength) * AlignOf(Axis));

    /// <summary>What is left beside a single, unfilled line of cells.</summary>
    private float LeadAcross => Math.Max(0, AcrossLength - (Math.Min(Count, CellsPerLine) * (CellAcross + Spacing)) + Spacing) * AlignOf(1 - Axis);

    /// <summary>Starts the grid. The provider gets index, row and column.</summary>
    public void Init(int count, Func<RecycledGrid, int, int, int, ListRow?> provider)
    {
        // Stored before anything can ask for cells, since Provide calls it without a null check.
        _provider = provider;
        SetCount(count);
        Begin();
    }

    private protected virtual ListRow? Provide(int index, int row, int column) => _provider!(this, index, row, column);

    /// <summary>
    /// Nothing is kept per entry, so a new count leaves nothing to rebuild here.
    /// </summary>
    private protected override void CountChanged()
    {
    }

    private protected override float StartOf(int index) => index / CellsPerLine * Step;

    private protected override float SizeOf(int index) => Step;

    private protected override int IndexAt(float offset) =>
        Math.Clamp((int)MathF.Floor((offset - Lead) / Step) * CellsPerLine, 0, Math.Max(0, Count - 1));

    private protected override int NextLine(int index) => Math.Min(Count - 1, index + CellsPerLine);

    private protected override void ShowRows()
    {
        int perLine = CellsPerLine;
        int first = Count == 0 ? 0 : IndexAt(ContentOffset);
        // Rounded up so that a line partly in view counts: from offset 450 with a view of 400,
        // (850 - 420) / 210 gives 3 lines.
        int lines = (int)MathF.Ceiling((ContentOffset + ViewLength - Lead - (first / perLine * Step)) / Step);
        int end = Math.Min(Count, first + (Math.Max(0, lines) * perLine));
        // Backwards, because RemoveAt moves the later rows down.
        for (int i = Rows.Count - 1; i >= 0; i--)
        {
            if (Rows[i].Index < first || Rows[i].Index >= end)
            {
                Free(Rows[i]);
                Rows.RemoveAt(i);
            }
        }

        int position = 0;
        for (int index = first; index < end; index++)
        {
            // Walks indices and rows side by side. If the provider gives no row, position stays,
            // the gap remains and the entry is asked for again next time. Kept rows are placed
            // anew too, since sizes or the lead may have changed.
            if (position < Rows.Count && Rows[position].Index == index)
            {
                Place(Rows[position++]);
            }
            else if (Show(index, perLine) is { } row)
            {
                Rows.Insert(position++, row);
                Place(row);
            }
        }

        FitContent();
    }

    private ListRow? Show(int index, int perLine)
    {
        int line = index / perLine;
        int inLine = index % perLine;
        (int row, int column) = IsHorizontal ? (inLine, line) : (line, inLine);
        try
        {
            if (Provide(index, row, column) is { } shown)
            {
                (shown.Index, shown.Row, shown.Column) = (index, row, column);
                return shown;
            }
        }
        catch (Exception error)
        {
            // One failing entry leaves its cell empty and the others still appear.
            Log.Exception(error, this);
        }

        return null;
    }

    private void Place(ListRow row)
    {
        RectTransform rect = row.Rect;
        // A fitted cell would be resized to its content by the next layout.
        rect.FitWidth = rect.FitHeight = false;
        rect.AnchorMin = rect.AnchorMax = new Vector2(0, 1);
        Vector2 size = CellSize;
        size[1 - Axis] = CellAcross;
        rect.SizeDelta = size;
        Vector2 corner = new(row.Column * (size.X + Spacing), row.Row * (size.Y + Spacing));
        corner[Axis] += Lead;
        corner[1 - Axis] += (IsHorizontal ? Padding.Top : Padding.Left) + LeadAcross;
        // The corner counts downward from the upper left, while y points up. Column 2, row 1 of
        // 200 by 100 cells with gaps of 10 has its corner at (420, 110), so a centred pivot goes
        // to (520, -160).
        rect.AnchoredPosition = new Vector2(corner.X + (rect.Pivot.X * size.X), -corner.Y - ((1 - rect.Pivot.Y) * size.Y));
    }
}
