using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>Children in cells of one size, row by row from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    private Vector2 _cellSize = new(100);
    private Vector2 _spacing;
    private int _fixedColumns;
    private bool _startsBelow;
    private bool _startsRight;

    public Vector2 CellSize
    {
        get => _cellSize;
        set => Set(ref _cellSize, value);
    }

    public Vector2 Spacing
    {
        get => _spacing;
        set => Set(ref _spacing, value);
    }

    /// <summary>0: as many as fit.</summary>
    public int FixedColumns
    {
        get => _fixedColumns;
        set => Set(ref _fixedColumns, value);
    }

    /// <summary>Counted from the lowest row up.</summary>
    public bool StartsBelow
    {
        get => _startsBelow;
        set => Set(ref _startsBelow, value);
    }

    /// <summary>Counted from the right column on.</summary>
    public bool StartsRight
    {
        get => _startsRight;
        set => Set(ref _startsRight, value);
    }

    public int ColumnCount => _fixedColumns > 0
        ? _fixedColumns
        : Math.Max(1, (int)((Rect.Width - Padding.Across + _spacing.X + 0.01f) / Math.Max(1, _cellSize.X + _spacing.X)));

    public int RowCount => (CountChildren() + ColumnCount - 1) / ColumnCount;

    internal override float MeasureWidth()
    {
        int columns = _fixedColumns > 0 ? _fixedColumns : Math.Max(1, CountChildren());
        return Padding.Across + (columns * (_cellSize.X + _spacing.X)) - _spacing.X;
    }

    internal override float MeasureHeight() =>
        Padding.Down + Math.Max(0, (RowCount * (_cellSize.Y + _spacing.Y)) - _spacing.Y);

    internal override void ArrangeWidth()
    {
        int columns = ColumnCount;
        int used = Math.Min(columns, CountChildren());
        float free = Rect.Width - Padding.Across - ((used * (_cellSize.X + _spacing.X)) - _spacing.X);
        float start = Padding.Left + (Math.Max(0, free) * AlignAcross);
        int at = 0;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            if (Child(i) is { } child)
            {
                int column = at++ % columns;
                child.SetLaidOutLeft(start + ((_startsRight ? used - 1 - column : column) * (_cellSize.X + _spacing.X)), _cellSize.X);
            }
        }
    }

    internal override void ArrangeHeight()
    {
        int columns = ColumnCount;
        float free = Rect.Height - MeasureHeight();
        float start = Padding.Top + (Math.Max(0, free) * AlignDown);
        int rows = RowCount;
        int at = 0;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            if (Child(i) is { } child)
            {
                int row = at++ / columns;
                child.SetLaidOutTop(start + ((_startsBelow ? rows - 1 - row : row) * (_cellSize.Y + _spacing.Y)), _cellSize.Y);
            }
        }
    }

    private int CountChildren()
    {
        int count = 0;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            count += Child(i) is null ? 0 : 1;
        }

        return count;
    }
}
