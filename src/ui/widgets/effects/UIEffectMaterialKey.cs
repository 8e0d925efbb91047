using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>How a picture or text is changed. Graphics with equal values share a material.</summary>
public record struct UIEffectMaterialKey
{
    /// <summary>Units of a screen 1080 high.</summary>
    public float BlurDistance { get; set; }

    public Texture? OverlayTexture { get; set; }

    public ColorModeEnum OverlayColorMode { get; set; }

    /// <summary>Widths of the graphic in a second; 0 keeps the overlay still.</summary>
    public float OverlaySpeed { get; set; }

    public bool EnableInnerBevel { get; set; }

    public Colour HighlightColor { get; set; }

    public ColorModeEnum HighlightColorMode { get; set; }

    public Colour ShadowColor { get; set; }

    public ColorModeEnum ShadowColorMode { get; set; }

    /// <summary>Towards the light, y up.</summary>
    public Vector2 HighlightOffset { get; set; }

    /// <summary>0 in full colour to 255 in grey.</summary>
    public byte GrayScale { get; set; }

    /// <summary>Null when nothing needs one.</summary>
    /// <remarks>SPEED: grey alone needs none, so that rows of greyed items are still drawn in one call.</remarks>
    public readonly Material? CreateMaterial()
    {
        if (BlurDistance <= 0 && OverlayTexture is null && !EnableInnerBevel)
        {
            return null;
        }

        Material material = new("interface");
        material.SetFloat("_BlurDistance", BlurDistance);
        if (OverlayTexture is not null)
        {
            material.SetTexture("_OverlayTex", OverlayTexture);
            material.SetFloat("_OverlayColorMode", NumberOf(OverlayColorMode));
        }

        if (EnableInnerBevel)
        {
            material.SetColour("_HighlightColor", HighlightColor);
            material.SetFloat("_HighlightColorMode", NumberOf(HighlightColorMode));
            material.SetColour("_ShadowColor", ShadowColor);
            material.SetFloat("_ShadowColorMode", NumberOf(ShadowColorMode));
            material.SetVector("_HighlightOffset", new Vector4(HighlightOffset, 0, 0));
        }

        return material;
    }

    // For the shader 0 is off.
    private static int NumberOf(ColorModeEnum mode) => (int)mode + 1;
}
