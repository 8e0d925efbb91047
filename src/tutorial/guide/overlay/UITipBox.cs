using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Tutorial;

/// <summary>A frame that stays around an element wherever that goes, and hides with it.</summary>
public sealed class UITipBox : Component
{
    /// <summary>Canvas units that the frame is smaller than any target.</summary>
    public Edges? residentPadding;

    private Image image = null!;
    private RectTransform rectTransform = null!;

    [Transient]
    public RectTransform? TargetUI { get; set; }

    /// <summary>The same for the present target.</summary>
    [Transient]
    public Edges? targetUIPadding { get; set; }

    protected override void OnCreated() => (image, rectTransform) = (GetComponent<Image>()!, (RectTransform)Transform);

    protected override void OnLateFrame()
    {
        image.Enabled = TargetUI is { IsDestroyed: false } target && target.SceneObject.ActiveSelf && target.GetComponent<CanvasGroup>() is null or { Alpha: > 0 };
        if (!image.Enabled)
        {
            return;
        }

        RectTransform parent = (RectTransform)rectTransform.Parent!;
        Rect bounds = Shrink(Shrink(parent.BoundsOf(TargetUI!), residentPadding), targetUIPadding);
        rectTransform.AnchorMin = rectTransform.AnchorMax = new Vector2(0.5f);
        rectTransform.AnchoredPosition = bounds.Centre - parent.Rect.Centre;
        rectTransform.SizeDelta = bounds.Size;
    }

    private static Rect Shrink(Rect bounds, Edges? padding)
    {
        if (padding is not { } edges)
        {
            return bounds;
        }

        if (bounds.Width > edges.Across && bounds.Height > edges.Down)
        {
            return new Rect(bounds.X + edges.Left, bounds.Y + edges.Bottom, bounds.Width - edges.Across, bounds.Height - edges.Down);
        }

        Kernel.Log.Error("Padding is too large!");
        return bounds;
    }
}
