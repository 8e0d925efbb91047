using Tovan.Engine.Maths;

namespace QaviFramework;

/// <summary>Colours with another opacity, within their bounds, and between two of them.</summary>
public static class ColorExtensions
{
    /// <summary>Changes the array.</summary>
    public static Colour[] SetAlpha(this Colour[] colors, float alpha)
    {
        for (int i = 0; i < colors.Length; i++)
        {
            colors[i] = colors[i].WithAlpha(alpha);
        }

        return colors;
    }

    public static Colour SetAlpha(this Colour color, float alpha) => color.WithAlpha(alpha);

    /// <summary>What is no number becomes 0.</summary>
    public static Colour Clamp(this Colour color) => new(Clamp(color.R), Clamp(color.G), Clamp(color.B), Clamp(color.A));

    /// <summary>How bright the colour looks.</summary>
    public static float Luminance(this Colour color) => (0.3f * color.R) + (0.59f * color.G) + (0.11f * color.B);

    /// <summary>Keeps the opacity of the first.</summary>
    public static Colour LerpRGB(Colour a, Colour b, float t) => Colour.Lerp(a, b, t).WithAlpha(a.A);

    private static float Clamp(float part) => float.IsNaN(part) ? 0 : MathEx.Clamp01(part);
}
