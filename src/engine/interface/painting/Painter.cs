namespace Tovan.Engine.Interface;

/// <summary>Walks a canvas from back to front and lets every graphic add its rectangles.</summary>
internal static class Painter
{
    public static void Paint(RectTransform rect, PaintState state, QuadList into, bool isTop)
    {
        if (!rect.SceneObject.ActiveSelf || rect.IsCovered || (!isTop && rect.OwnCanvas is { HasOwnOrder: true }))
        {
            return;
        }

        if (!isTop || rect.OwnCanvas is not { IsRoot: true })
        {
            state.Space = state.Space.Into(rect);
        }

        Apply(rect, ref state);
        if (state.IsClippedAway || (state.Alpha <= 0 && CanvasGroup.IgnoringCount == 0))
        {
            return;
        }

        if (rect.Graphic is { } graphic && state.Alpha > 0)
        {
            if (state.Space.IsMirrored)
            {
                graphic.Paint(state with { Space = state.Space.AsRead(rect.Rect) }, into);
            }
            else
            {
                graphic.Paint(state, into);
            }
        }

        int count = rect.ChildCount;
        if (count == 0)
        {
            return;
        }

        if (rect.Mask is not null)
        {
            state.Clip(rect);
        }

        for (int i = 0; i < count; i++)
        {
            if (rect.GetChild(i) is RectTransform child)
            {
                Paint(child, state, into, isTop: false);
            }
        }
    }

    /// <summary>What an element adds to the state for itself and all below it.</summary>
    public static void Apply(RectTransform rect, ref PaintState state)
    {
        if (rect.DrawnScale != 1)
        {
            state.Space = state.Space.Zoomed(rect.Rect, rect.DrawnScale);
        }

        if (rect.AlphaGroup is { } group)
        {
            state.Alpha = group.IgnoresParents ? group.Alpha : state.Alpha * group.Alpha;
        }

        state.Alpha *= rect.DrawnAlpha;
    }
}
