/*
 * Queues interface elements whose size depends on their content and lays them out in one go.
 * MarkChanged and MarkResized put the topmost dependent element into a shared list; Run empties
 * that list through Arrange, and RunFor arranges a single element at once. Arrange makes four
 * walks over the tree, each relying on what the walk before it left in Preferred or in the
 * laid-out sizes. While a layout runs, a shared flag keeps the size changes it makes itself from
 * queuing more work.
 */
namespace Tovan.Engine.Interface;

/// <summary>Lays out what has changed: preferred widths upward, widths downward, then heights the same way, for wrapped text knows its height only after its width.</summary>
internal static class Layouts
{
    private static readonly List<RectTransform> s_changed = [];
    private static bool s_isRunning;

    /// <summary>The element's wish or content changed. What must be laid out is everything up to the first parent that does not care.</summary>
    public static void MarkChanged(RectTransform rect)
    {
        if (s_isRunning)
        {
            return;
        }

        RectTransform top = rect;
        while (top.Parent is RectTransform parent && Follows(parent))
        {
            top = parent;
        }

        // A plain element of fixed size with no dependent parent directly above is not queued at
        // all. The mark keeps one top from entering the list twice.
        if (!top.IsLayoutQueued && Follows(top))
        {
            top.IsLayoutQueued = true;
            s_changed.Add(top);
        }
    }

    /// <summary>An element got another size from outside a layout.</summary>
    public static void MarkResized(RectTransform rect)
    {
        // Only sizes that have consequences count: a group must share out its room anew, an aspect
        // ties one side to the other, and a fitted text wraps to another height.
        if (!s_isRunning && (rect.Group is not null || rect.Aspect > 0 || (rect.FitHeight && rect.Graphic is Text)))
        {
            MarkChanged(rect);
        }
    }

    public static void Run()
    {
        // Text may be set from inside size hooks; a few rounds settle it, an endless quarrel must not hold the frame.
        for (int round = 0; round < 4 && s_changed.Count > 0; round++)
        {
            s_isRunning = true;
            for (int i = 0; i < s_changed.Count; i++)
            {
                RectTransform top = s_changed[i];

                // Measuring takes the mark off: what an outer layout has covered is not done again.
                if (top.IsLayoutQueued && !top.IsDestroyed && top.SceneObject.ActiveInHierarchy)
                {
                    Arrange(top);
                }

                // Taken off skipped tops too: a hidden one that kept its mark would look queued to
                // MarkChanged and not be added again.
                top.IsLayoutQueued = false;
            }

            s_changed.Clear();
            s_isRunning = false;
        }
    }

    /// <summary>
    /// Pending layouts go first, so that rect already has the size its parents give it. It is then
    /// arranged even if nothing in it was marked.
    /// </summary>
    public static void RunFor(RectTransform rect)
    {
        Run();
        s_isRunning = true;
        Arrange(rect);
        s_isRunning = false;
        Canvases.MarkPictureChanged();
    }

    public static void Clear()
    {
        s_changed.Clear();
        s_isRunning = false;
    }

    public static bool TakesPart(RectTransform child) =>
        child.SceneObject.ActiveSelf && !child.IgnoresLayout && !child.SceneObject.IsDying;

    public static void MeasureWidth(RectTransform rect)
    {
        rect.IsLayoutQueued = false;
        float widest = 0;
        for (int i = 0; i < rect.ChildCount; i++)
        {
            // Children that ignore layout are measured as well, because ArrangeWidth may size them
            // from Preferred; TakesPart only keeps them out of the parent's own width.
            if (rect.GetChild(i) is RectTransform child && child.SceneObject.ActiveSelf)
            {
                MeasureWidth(child);
                if (rect.Group is null && rect.FitWidth && TakesPart(child))
                {
                    // A text 100 wide that fills its parent with insets of 10 on both sides has a
                    // size delta of -20, so the parent needs 120.
                    widest = Math.Max(widest, child.Preferred.X + Math.Abs(IsStretched(child, 0) ? child.SizeDelta.X : child.AnchoredPosition.X));
                }
            }
        }

        float content = rect.Group is { } group ? group.MeasureWidth() : Math.Max(widest, rect.Graphic is { } graphic ? graphic.PreferredWidth : 0);
        // A stretched element takes its width from its parent, so it asks for room only if it
        // holds a text or a group. A fixed one reports OwnSize, not the size a group last gave it,
        // or stretching would feed back into the next measuring.
        rect.Preferred.X = rect.FitWidth ? content : IsStretched(rect, 0) ? (rect.Graphic is Text || rect.Group is not null ? content : 0) : rect.OwnSize.X;
        if (rect.Aspect > 0 && rect.FitWidth)
        {
            // Heights are measured later, so this uses the height the element has now.
            rect.Preferred.X = rect.Height * rect.Aspect;
        }

        rect.Preferred.X = rect.MostWidth > 0 ? Math.Min(rect.MostWidth, rect.Preferred.X) : rect.Preferred.X;
    }

    /// <summary>
    /// Goes from parent to child: the group places its children before the walk descends, so each
    /// level shares out a width that is already settled.
    /// </summary>
    public static void ArrangeWidth(RectTransform rect)
    {
        if (rect.Group is { } group)
        {
            group.ArrangeWidth();
        }

        for (int i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is not RectTransform child || !child.SceneObject.ActiveSelf)
            {
                continue;
            }

            // Below a group the group sets the width, except for children that ignore it.
            if (child.FitWidth && !IsStretched(child, 0) && (rect.Group is null || child.IgnoresLayout))
            {
                child.SetLaidOutWidth(child.Preferred.X);
            }

            ArrangeWidth(child);
        }
    }

    public static void MeasureHeight(RectTransform rect)
    {
        float highest = 0;
        for (int i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is RectTransform child && child.SceneObject.ActiveSelf)
            {
                MeasureHeight(child);
                if (rect.Group is null && rect.FitHeight && TakesPart(child))
                {
                    highest = Math.Max(highest, child.Preferred.Y + Math.Abs(IsStretched(child, 1) ? child.SizeDelta.Y : child.AnchoredPosition.Y));
                }
            }
        }

        // This is why widths are arranged first: the graphic is asked for its height at the final
        // width.
        float content = rect.Group is { } group ? group.MeasureHeight() : Math.Max(highest, rect.Graphic is { } graphic ? graphic.PreferredHeightAt(rect.Width) : 0);
        rect.Preferred.Y = rect.FitHeight ? content : IsStretched(rect, 1) ? (rect.Graphic is Text || rect.Group is not null ? content : 0) : rect.OwnSize.Y;
        // If both sides fit, the width has already followed the height, and the height keeps its
        // content. Otherwise a width of 300 with an aspect of 1.5 gives 200.
        if (rect.Aspect > 0 && rect.FitHeight && !rect.FitWidth)
        {
            rect.Preferred.Y = rect.Width / rect.Aspect;
        }
    }

    public static void ArrangeHeight(RectTransform rect)
    {
        if (rect.Group is { } group)
        {
            group.ArrangeHeight();
        }

        for (int i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is not RectTransform child || !child.SceneObject.ActiveSelf)
            {
                continue;
            }

            if (child.FitHeight && !IsStretched(child, 1) && (rect.Group is null || child.IgnoresLayout))
            {
                child.SetLaidOutHeight(child.Preferred.Y);
            }

            ArrangeHeight(child);
        }
    }

    private static void Arrange(RectTransform top)
    {
        MeasureWidth(top);
        // No walk sizes the top itself, since each of them only sets children. A stretched top
        // keeps the size its parent spans.
        if (top.FitWidth && !IsStretched(top, 0))
        {
            top.SetLaidOutWidth(top.Preferred.X);
        }

        ArrangeWidth(top);
        MeasureHeight(top);
        if (top.FitHeight && !IsStretched(top, 1))
        {
            top.SetLaidOutHeight(top.Preferred.Y);
        }

        ArrangeHeight(top);
    }

    private static bool Follows(RectTransform rect) => rect.Group is not null || rect.FitWidth || rect.FitHeight;

    private static bool IsStretched(RectTransform rect, int axis) => rect.AnchorMin[axis] != rect.AnchorMax[axis];
}
