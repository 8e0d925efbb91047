using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>The look of a face while a mesh is being built.</summary>
/// <param name="Rgb">0xRRGGBB.</param>
/// <param name="Roughness">0 is a mirror, 1 is chalk.</param>
/// <param name="Reflection">How much of the sky shows in it.</param>
/// <param name="Glow">Light of its own, for lamps.</param>
public readonly record struct Paint(int Rgb, float Roughness = 0.9f, float Reflection = 0, float Glow = 0)
{
    public Paint(Colour colour, float roughness = 0.9f, float reflection = 0, float glow = 0)
        : this(((int)(colour.R * 255) << 16) | ((int)(colour.G * 255) << 8) | (int)(colour.B * 255), roughness, reflection, glow)
    {
    }

    /// <summary>Takes the material's value uPaint when that is set: the colour that players choose.</summary>
    public bool IsMain { get; init; }

    /// <summary>Height of the line that cloth hangs from: the lower a part of it, the more the wind moves it. 0 for all that stands still.</summary>
    public float HangsFrom { get; init; }

    internal uint Colour => Vertex.PackRgb(Rgb) & (IsMain ? 0x00FFFFFFu : 0xFFFFFFFFu);

    internal uint Surface => Vertex.Pack(Roughness, Reflection, Glow);
}
