using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>Shows the picture of the current language, such as "bg_arabic" of several.</summary>
public sealed class TovanMoreSprite : Component
{
    public Sprite[] More { get; set; } = [];

    /// <summary>The own one when not set.</summary>
    public Image? currImage { get; set; }

    protected override void OnStarted()
    {
        currImage = currImage ? currImage : GetComponent<Image>();
        if (!currImage || Localisation.CurrentLanguage.Length == 0)
        {
            return;
        }

        string suffix = "_" + Localisation.CurrentLanguage.ToLowerInvariant();
        if (Array.FindLast(More, sprite => sprite && sprite.Name.Contains(suffix, StringComparison.Ordinal)) is { } fitting)
        {
            currImage.Sprite = fitting;
        }
    }
}
