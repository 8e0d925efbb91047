/*
 * Holds plain settings that are neither clamped nor applied here. Brightness, ColorIntensity and
 * SmoothnessStrength start at 0, the other numbers at 1 and the tint at white, so a new record
 * begins with these values.
 */
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Terrain;

/// <summary>How the pictures of one layer are changed before they are brought together.</summary>
[ContentRecord]
public sealed class LayerEditorProperty
{
    public Colour Tint { get; set; } = Colour.White;

    public float Brightness { get; set; }

    public float ColorIntensity { get; set; }

    public float Contrast { get; set; } = 1;

    public float Saturation { get; set; } = 1;

    public float NormalStrength { get; set; } = 1;

    public float SmoothnessStrength { get; set; }

    public float OcclusionStrength { get; set; } = 1;

    public float HeightOffset { get; set; } = 1;

    public float HeightContrast { get; set; } = 1;
}
