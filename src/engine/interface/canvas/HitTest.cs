using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>Finds elements under a point in the reverse order of drawing.</summary>
internal static class HitTest
{
    /// <summary>Returns the first element found; with a list, all of them go there.</summary>
    /// <param name="pixel">The point in the pixels that the canvas is painted in.</param>
    public static RectTransform? Search(RectTransform rect, PaintState state, Vector2 pixel, Vector2 screenPoint, List<RectTransform>? into, bool isTop, bool passesThrough)
    {
        if (!rect.SceneObject.ActiveSelf || rect.IsCovered || rect.SceneObject.IsDying || (!isTop && rect.OwnCanvas is { HasOwnOrder: true }))
        {
            return null;
        }

        if (!isTop || rect.OwnCanvas is not { IsRoot: true })
        {
            state.Space = state.Space.Into(rect);
        }

        if (rect.AlphaGroup is { } group)
        {
            passesThrough = !group.CatchesHits || (passesThrough && !group.IgnoresParents);
        }

        PaintState outside = state;
        if (rect.Mask is not null)
        {
            state.Clip(rect);
            if (!state.Sees(pixel))
            {
                return null;
            }
        }

        RectTransform? first = null;
        for (int i = rect.ChildCount - 1; i >= 0; i--)
        {
            if (rect.GetChild(i) is RectTransform child && Search(child, state, pixel, screenPoint, into, isTop: false, passesThrough) is { } found)
            {
                first ??= found;
                if (into is null)
                {
                    return first;
                }
            }
        }

        if (passesThrough || rect.Graphic is not { CatchesHits: true } graphic || !outside.Sees(pixel)
            || !outside.Space.TryInvert(pixel, out Vector2 local) || !rect.Rect.Contains(local) || !graphic.AcceptsHit(screenPoint))
        {
            return first;
        }

        into?.Add(rect);
        return first ?? rect;
    }
}
