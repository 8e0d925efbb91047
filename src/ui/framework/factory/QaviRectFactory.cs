/*
 * Decides how a rectangle stands once QaviFactory.SetParent has put it under a new parent:
 * AutoReset stretches a root that filled its parent over the new one, and for others only clears
 * position, rotation and scale.
 */
using System.Numerics;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Puts rectangles back to where a layout's root has to stand.</summary>
public static class QaviRectFactory
{
    /// <summary>
    /// Compared with squared distances, so an anchor may be off by about 0.00001.
    /// </summary>
    private const float SameAnchor = 1e-10f;

    public static RectTransform CreateUIRect(RectTransform? parent)
    {
        SceneObject made = new("UIRect", typeof(RectTransform));
        if (parent)
        {
            made.Transform.SetParent(parent);
        }

        return (RectTransform)made.Transform;
    }

    public static void ResetToFullScreen(RectTransform rect)
    {
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        rect.AnchoredPosition3D = Vector3.Zero;
        rect.Pivot = new Vector2(0.5f);
        rect.OffsetMax = Vector2.Zero;
        rect.OffsetMin = Vector2.Zero;
        rect.SizeDelta = Vector2.Zero;
        rect.LocalEulerAngles = Vector3.Zero;
        rect.LocalScale = Vector3.One;
    }

    public static void ResetLocalPosAndRot(RectTransform rect)
    {
        rect.LocalPosition = Vector3.Zero;
        rect.LocalRotation = Quaternion.Identity;
    }

    /// <summary>What fills its parent fills the new one as well; all others keep their size and anchors.</summary>
    public static void AutoReset(RectTransform rect)
    {
        // Both corners must match: anchors from (0, 0) to (1, 1) are stretched, while a strip from
        // (0, 0) to (1, 0) goes to the other branch and keeps its height.
        if (Vector2.DistanceSquared(rect.AnchorMax, Vector2.One) < SameAnchor && rect.AnchorMin.LengthSquared() < SameAnchor)
        {
            ResetToFullScreen(rect);
        }
        else
        {
            rect.LocalScale = Vector3.One;
            ResetLocalPosAndRot(rect);
        }
    }
}
