using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Tutorial;

/// <summary>Lays a shining frame around the hole of the dark sheet.</summary>
public sealed class GuideMaskEffectCtrl : Component
{
    /// <summary>The hole.</summary>
    public RectTransform? Hole;

    public RectTransform? _effectRect;

    /// <summary>Canvas units that the frame is smaller than the hole.</summary>
    public Edges Padding;

    public void ResizeEffectRect()
    {
        if (!_effectRect || !Hole)
        {
            return;
        }

        (Vector2 place, Vector2 size) = (Hole.AnchoredPosition, Hole.SizeDelta);
        if (size.X > Padding.Across && size.Y > Padding.Down)
        {
            size -= new Vector2(Padding.Across, Padding.Down);
            place += new Vector2(Padding.Left - Padding.Right, Padding.Bottom - Padding.Top) / 2;
        }
        else
        {
            Kernel.Log.Error("Padding is too large!");
        }

        (_effectRect.AnchoredPosition, _effectRect.SizeDelta) = (place, size);
    }
}
