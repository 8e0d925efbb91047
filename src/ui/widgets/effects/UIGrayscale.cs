using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Greys the picture or text of its element out.</summary>
public sealed class UIGrayscale : Component
{
    private int grayscale;

    /// <summary>0 in full colour to 255 in grey.</summary>
    public int GrayScale
    {
        get => grayscale;
        set
        {
            if (grayscale != value)
            {
                grayscale = value;
                Refresh();
            }
        }
    }

    public void Refresh()
    {
        if (GetComponent<Graphic>() is { } graphic)
        {
            graphic.GreyLevel = unchecked((byte)grayscale);
        }
    }

    protected override void OnCreated() => Refresh();

    protected override void OnDestroyed()
    {
        grayscale = 0;
        Refresh();
    }
}
