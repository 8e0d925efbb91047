using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>The strip that the handle of a slider or scroll bar can travel: the handle's parent, or the whole control without one.</summary>
internal static class HandleTrack
{
    /// <param name="share">How far along the strip the point lies: 0 at its left or lower end, 1 at the other, and beyond.</param>
    public static bool TryGetShare(RectTransform control, RectTransform? handle, bool isUpright, Vector2 screenPoint, out float share)
    {
        RectTransform track = handle && handle.Parent is RectTransform parent ? parent : control;
        bool isKnown = track.TryScreenToLocal(screenPoint, out Vector2 local);
        Maths.Rect area = track.Rect;
        share = isUpright ? (local.Y - area.Y) / Math.Max(1, area.Height) : (local.X - area.X) / Math.Max(1, area.Width);
        return isKnown;
    }
}
