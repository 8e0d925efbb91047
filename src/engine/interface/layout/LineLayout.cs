/*
 * Measures and places the children of a row or column for the four layout walks. Each walk asks
 * for one axis, and IsRow decides whether that axis runs along the line, where sizes add up and
 * free room is shared, or across it, where the largest child counts and each is placed alone.
 * Measuring reads the Preferred sizes the children already hold; arranging reads the group's
 * settled size and hands each child its place through Put.
 */
namespace Tovan.Engine.Interface;

/// <summary>What rows and columns share: children one after the other, with gaps, the free room given to those that grow.</summary>
public abstract class LineLayout : LayoutGroup
{
    private float _spacing;
    private bool _stretchesAcross;

    public float Spacing
    {
        get => _spacing;
        set => Set(ref _spacing, value);
    }

    /// <summary>Children without a size of their own across the line fill it.</summary>
    public bool StretchesAcross
    {
        get => _stretchesAcross;
        set => Set(ref _stretchesAcross, value);
    }

    private protected abstract bool IsRow { get; }

    internal override float MeasureWidth() => IsRow ? Sum(0) + Padding.Across : Largest(0) + Padding.Across;

    internal override float MeasureHeight() => IsRow ? Largest(1) + Padding.Down : Sum(1) + Padding.Down;

    internal override void ArrangeWidth()
    {
        if (IsRow)
        {
            ArrangeAlong(0);
        }
        else
        {
            ArrangeAcross(0);
        }
    }

    internal override void ArrangeHeight()
    {
        if (IsRow)
        {
            ArrangeAcross(1);
        }
        else
        {
            ArrangeAlong(1);
        }
    }

    private static float Margins(RectTransform child, int axis) => axis == 0 ? child.Margin.Across : child.Margin.Down;

    /// <summary>
    /// Gaps stand only between children that count: three of 50 with a spacing of 10 need 170. A
    /// null from Child adds neither size nor gap.
    /// </summary>
    private float Sum(int axis)
    {
        float sum = 0;
        int count = 0;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            if (Child(i) is { } child)
            {
                sum += child.Preferred[axis] + Margins(child, axis);
                count++;
            }
        }

        return sum + (_spacing * Math.Max(0, count - 1));
    }

    private float Largest(int axis)
    {
        float largest = 0;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            if (Child(i) is { } child)
            {
                largest = Math.Max(largest, child.Preferred[axis] + Margins(child, axis));
            }
        }

        return largest;
    }

    private void ArrangeAlong(int axis)
    {
        float room = axis == 0 ? Rect.Width - Padding.Across : Rect.Height - Padding.Down;
        // Negative when the children want more than there is; ShareOf then picks who gives way.
        float free = room - Sum(axis);
        float growth = 0;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            growth += Child(i) is { } child ? ShareOf(child, axis, free) : 0;
        }

        float at = axis == 0 ? Padding.Left : Padding.Top;
        // Alignment matters only if nobody takes the free room. When room is missing the line
        // starts at the padding and runs over the far end.
        if (growth <= 0)
        {
            at += Math.Max(0, free) * (axis == 0 ? AlignAcross : AlignDown);
        }

        for (int i = 0; i < Transform.ChildCount; i++)
        {
            if (Child(i) is not { } child)
            {
                continue;
            }

            // With 100 free and Grow of 1 and 3, two children of 100 become 125 and 175. With 50
            // missing, a fitted child that shrinks goes from 100 to 50 beside a fixed one. The
            // shares are worked out with the same free as their sum, so together they use up all
            // of it.
            float size = child.Preferred[axis] + (growth > 0 ? free * ShareOf(child, axis, free) / growth : 0);
            // What a child cannot give below zero is not taken from the others, so the line may
            // still run over.
            at = Put(child, axis, at, Math.Max(0, size)) + _spacing;
        }
    }

    /// <summary>Missing room is taken from long texts and the like, never from those that were given a size.</summary>
    private static float ShareOf(RectTransform child, int axis, float free) =>
        free >= 0 ? child.Grow : HasOwnSize(child, axis) ? 0 : child.Shrinks ? Math.Max(child.Grow, 1) : child.Grow;

    /// <summary>
    /// Along this axis, a child that does not fit its content counts as having been given a size.
    /// </summary>
    private static bool HasOwnSize(RectTransform child, int axis) => axis == 0 ? !child.FitWidth : !child.FitHeight;

    private void ArrangeAcross(int axis)
    {
        float room = axis == 0 ? Rect.Width - Padding.Across : Rect.Height - Padding.Down;
        float start = axis == 0 ? Padding.Left : Padding.Top;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            if (Child(i) is not { } child)
            {
                continue;
            }

            float space = room - Margins(child, axis);
            bool hasOwnSize = HasOwnSize(child, axis);

            // A text keeps its size where the alignment has a say: beside a picture, or in the middle of a column.
            bool isAligned = axis == 1 || AlignAcross > 0;
            // AlignAcross matters only for columns here; in a row every text keeps its height, so
            // that it can be aligned.
            bool stretches = _stretchesAcross && !hasOwnSize && !(isAligned && child.Graphic is Text);
            // A size that was asked for may stick out of the line, while a fitted one is cut to
            // the space. In a column this width is the one texts then wrap to.
            float size = stretches ? space : hasOwnSize ? child.Preferred[axis] : Math.Min(space, child.Preferred[axis]);
            Put(child, axis, start + ((space - size) * (axis == 0 ? AlignAcross : AlignDown)), Math.Max(0, size));
        }
    }

    /// <summary>Returns where the next one may begin.</summary>
    private static float Put(RectTransform child, int axis, float at, float size)
    {
        // At 10, with side margins of 5 and a width of 100, the child's left edge lands at 15 and
        // 120 is returned. The spacing is left to ArrangeAlong.
        if (axis == 0)
        {
            child.SetLaidOutLeft(at + child.Margin.Left, size);
            return at + child.Margin.Across + size;
        }

        child.SetLaidOutTop(at + child.Margin.Top, size);
        return at + child.Margin.Down + size;
    }
}
