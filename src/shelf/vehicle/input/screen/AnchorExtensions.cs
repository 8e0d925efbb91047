/*
 * Replaces one coordinate in a copy of the element's position and assigns the whole back, so the
 * other axes keep their values. Z needs the 3D position, as the flat one lacks it.
 */
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Moves screen elements along one axis.</summary>
public static class AnchorExtensions
{
    public static void SetAnchoredX(this RectTransform element, float value) =>
        element.AnchoredPosition = element.AnchoredPosition with { X = value };

    public static void SetAnchoredY(this RectTransform element, float value) =>
        element.AnchoredPosition = element.AnchoredPosition with { Y = value };

    public static void SetAnchoredZ(this RectTransform element, float value) =>
        element.AnchoredPosition3D = element.AnchoredPosition3D with { Z = value };
}
