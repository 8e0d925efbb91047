using Tovan.Engine;

namespace QaviFramework;

/// <summary>Tells the row or column around it to keep its element as large as it is now.</summary>
public sealed class ContentSizeFilterByRect : Component
{
    public ContentSizeFilterByChildren.FitMode fit { get; set; } = ContentSizeFilterByChildren.FitMode.Both;

    private RectTransform Rect => (RectTransform)Transform;

    /// <summary>-1 on an axis of which it says nothing.</summary>
    public float PreferredWidth => fit == ContentSizeFilterByChildren.FitMode.Height ? -1 : Rect.Rect.Width;

    public float PreferredHeight => fit == ContentSizeFilterByChildren.FitMode.Width ? -1 : Rect.Rect.Height;

    protected override void OnEnabled()
    {
        // A group measures an element by the size that was set; only fitting would change it.
        Rect.FitWidth &= PreferredWidth < 0;
        Rect.FitHeight &= PreferredHeight < 0;
    }
}
