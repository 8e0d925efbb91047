using Tovan.Engine;

namespace QaviFramework;

/// <summary>Greys the picture or text of its element out.</summary>
public sealed class UIGrayscale : Component
{
    private int grayscale;
    private UIMaterialEffect? materialEffect;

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
        materialEffect ??= SceneObject.GetOrAddComponent<UIMaterialEffect>();
        materialEffect.MaterialKey = materialEffect.MaterialKey with { GrayScale = unchecked((byte)grayscale) };
    }

    protected override void OnCreated() => Refresh();

    protected override void OnDestroyed()
    {
        if (materialEffect)
        {
            materialEffect.MaterialKey = materialEffect.MaterialKey with { GrayScale = 0 };
        }
    }
}
