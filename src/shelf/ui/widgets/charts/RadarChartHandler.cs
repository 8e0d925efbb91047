/*
 * Wraps the RectTransform and Image of one chart handle in small setters, which RadarChart calls
 * while it makes and places the handle. The Image is looked up at each use; without one, setting
 * sprite or colour does nothing.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Qavi;

/// <summary>A handle of a radar chart. Whoever gets the drag hands it on.</summary>
public sealed class RadarChartHandler : Component
{
    private RectTransform Rect => (RectTransform)Transform;

    private Image? Image => GetComponent<Image>();

    public void SetParent(Transform parent) => Transform.SetParent(parent);

    public void ChangeSprite(Sprite? sprite)
    {
        if (Image is { } image)
        {
            image.Sprite = sprite;
        }
    }

    public void ChangeColor(Colour colour)
    {
        if (Image is { } image)
        {
            image.Colour = colour;
        }
    }

    public void SetPos(Vector2 pos) => Rect.AnchoredPosition = pos;

    public void SetSize(Vector2 size) => Rect.SizeDelta = size;

    public void SetScale(Vector3 scale) => Rect.LocalScale = scale;

    /// <summary>
    /// Screen movement becomes canvas units: 20 at a scale of 2 moves the handle by 10.
    /// </summary>
    public void OnDrag(PointerEvent pointer) => Rect.AnchoredPosition += pointer.Delta / Canvas.Scale;
}
