/*
 * Carries the middle of the element's own rectangle, at depth zero, through its transform into
 * world space; each single-axis reader repeats that whole conversion, so take the vector once for
 * several axes.
 */
using System.Numerics;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>The middle of elements in the world.</summary>
public static class RectTransformExtensions
{
    public static Vector3 GetWorldCenter(this RectTransform transform) => transform.TransformPoint(new Vector3(transform.Rect.Centre, 0));

    public static float GetWorldCenterX(this RectTransform transform) => transform.GetWorldCenter().X;

    public static float GetWorldCenterY(this RectTransform transform) => transform.GetWorldCenter().Y;

    public static float GetWorldCenterZ(this RectTransform transform) => transform.GetWorldCenter().Z;
}
