namespace Tovan.Engine.Interface;

/// <summary>A recycled grid whose cells somebody else keeps: one part makes them, another fills them.</summary>
public class SourcedGrid : RecycledGrid
{
    private readonly Dictionary<Transform, ListRow> _cells = [];

    /// <summary>Set it before the first cell is shown, as <see cref="Data"/>.</summary>
    [Transient]
    public ICellSource? Source { get; set; }

    [Transient]
    public ICellData? Data { get; set; }

    /// <summary>A hidden parent for cells that wait.</summary>
    public RectTransform? CacheRect { get; set; }

    /// <summary>How many entries may be selected at once.</summary>
    public int MaxClickCount { get; set; }

    /// <summary>A click on a selected entry takes the selection back.</summary>
    public bool RepetitionCancel { get; set; }

    [Transient]
    public int TotalCount
    {
        get => Count;
        set => SetCount(value, resetsPosition: false);
    }

    /// <summary>Shows the grid anew from an entry on.</summary>
    public void RefillCells(int startItem = 0, float contentOffset = 0)
    {
        Begin();
        MoveTo(startItem, contentOffset);
    }

    /// <summary>Shows the grid anew with an entry, counted from the end, as the last one.</summary>
    public void RefillCellsFromEnd(int endItem = 0)
    {
        Begin();
        MoveTo(Math.Max(0, Count - endItem), ViewLength);
    }

    /// <summary>Fills the shown cells again, without taking others.</summary>
    public void RefreshCells()
    {
        if (!IsInitialised)
        {
            Begin();
            return;
        }

        RefreshRows();
        foreach (ListRow row in Rows)
        {
            Data!.ProvideData(row.Rect, row.Index);
        }
    }

    public void ClearCells() => SetCount(0);

    private protected override void Free(ListRow row)
    {
        row.Index = -1;
        Source!.ReturnObject(row.Rect);
    }

    private protected override ListRow? Provide(int index, int row, int column)
    {
        RectTransform cell = (RectTransform)Source!.GetObject(index).Transform;
        cell.SetParent(Content, keepWorldPose: false);
        cell.IgnoresLayout = true;
        cell.SceneObject.SetActive(true);
        if (!_cells.TryGetValue(cell, out ListRow? known))
        {
            _cells[cell] = known = new ListRow(cell.Name, cell);
        }

        Data!.ProvideData(cell, index);
        return known;
    }
}
