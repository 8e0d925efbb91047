using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>A list of any length, one entry a row; rows may differ in template and height.</summary>
public class RecycledList : RecycledView
{
    private readonly RowSizes _sizes = new();
    private Func<RecycledList, int, ListRow?>? _provider;
    private float _guess = 100;

    private protected override float ContentLength =>
        Math.Max(0, _sizes.Total - (Count > 0 ? Spacing : 0)) + (IsHorizontal ? Padding.Across : Padding.Down);

    private float Lead => (IsHorizontal ? Padding.Left : Padding.Top) + (Math.Max(0, ViewLength - ContentLength) * AlignOf(Axis));

    /// <summary>Starts the list. The provider gives a filled row for an index, made with <see cref="RecycledView.NewRow"/>, or none.</summary>
    public void Init(int count, Func<RecycledList, int, ListRow?> provider)
    {
        _provider = provider;
        SetCount(count);
        Begin();
    }

    private protected override void CountChanged() => _sizes.SetCount(Count, _guess);

    private protected override float StartOf(int index) => _sizes.StartOf(index);

    private protected override float SizeOf(int index) => Count == 0 ? 0 : _sizes[index];

    private protected override int IndexAt(float offset) => _sizes.IndexAt(offset - Lead);

    private protected override int NextLine(int index) => index + 1;

    private protected override void ShowRows()
    {
        if (Count == 0)
        {
            FreeAll();
            FitContent();
            return;
        }

        float offset = ContentOffset;
        float end = offset + ViewLength;
        int first = IndexAt(offset);
        int firstKept = Rows.Count > 0 ? Rows[0].Index : int.MaxValue;
        DropOutside(first, end);
        int position = 0;
        for (int index = first; index < Count && _sizes.StartOf(index) + Lead < end; index++)
        {
            while (position < Rows.Count && Rows[position].Index < index)
            {
                position++;
            }

            if (position < Rows.Count && Rows[position].Index == index)
            {
                position++;
                continue;
            }

            float guessed = _sizes[index];
            if (Show(index) is { } row)
            {
                Rows.Insert(position++, row);
            }
            else
            {
                _sizes[index] = 0;
            }

            // A row that comes in from above must not push what is seen already.
            float by = _sizes[index] - guessed;
            if (by != 0 && index < firstKept && firstKept != int.MaxValue)
            {
                Shift(by);
                end += by;
            }
        }

        if (first > 0 && ContentOffset < _sizes.StartOf(first) + Lead)
        {
            // The rows above are lower than guessed: there is room for more of them.
            ShowRows();
            return;
        }

        FitContent();
        foreach (ListRow row in Rows)
        {
            Place(row);
        }
    }

    private void DropOutside(int first, float end)
    {
        for (int i = Rows.Count - 1; i >= 0; i--)
        {
            if (Rows[i].Index < first || Rows[i].Index >= Count || _sizes.StartOf(Rows[i].Index) + Lead >= end)
            {
                Free(Rows[i]);
                Rows.RemoveAt(i);
            }
        }
    }

    private ListRow? Show(int index)
    {
        ListRow? row = null;
        try
        {
            row = _provider!(this, index);
        }
        catch (Exception error)
        {
            Log.Exception(error, this);
        }

        if (row is null)
        {
            return null;
        }

        row.Index = row.Row = index;
        Stretch(row.Rect);
        row.Rect.LayoutNow();
        float size = row.Rect.Rect.Size[Axis] * Math.Abs(row.Rect.LocalScale[Axis]);
        _sizes[index] = size + Spacing;
        _guess = size + Spacing;
        return row;
    }

    /// <summary>Across the list a row takes the whole room, unless it has a size of its own.</summary>
    private void Stretch(RectTransform rect)
    {
        int across = 1 - Axis;
        Vector2 min = rect.AnchorMin;
        Vector2 max = rect.AnchorMax;
        min[Axis] = max[Axis] = IsHorizontal ? 0 : 1;
        if (across == 0 ? rect.FitWidth : rect.FitHeight)
        {
            (min[across], max[across]) = (0, 1);
            Vector2 size = rect.SizeDelta;
            size[across] = 0;
            rect.SizeDelta = size;
        }

        rect.AnchorMin = min;
        rect.AnchorMax = max;
    }

    private void Place(ListRow row)
    {
        float start = _sizes.StartOf(row.Index) + Lead;
        RectTransform rect = row.Rect;
        Vector2 position = rect.AnchoredPosition;
        float size = rect.Rect.Size[Axis] * Math.Abs(rect.LocalScale[Axis]);
        position[Axis] = IsHorizontal ? start + (rect.Pivot.X * size) : -start - ((1 - rect.Pivot.Y) * size);
        rect.AnchoredPosition = position;
    }

    private void Shift(float by)
    {
        FitContent();
        Content.AnchoredPosition += IsHorizontal ? new Vector2(-by, 0) : new Vector2(0, by);
    }
}
