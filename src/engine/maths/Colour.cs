using System.Globalization;
using System.Numerics;

namespace Tovan.Engine.Maths;

/// <summary>Red, green, blue and opacity, each 0..1; brighter lights may go beyond.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static Colour White => new(1, 1, 1);

    public static Colour Black => new(0, 0, 0);

    public static Colour Clear => new(0, 0, 0, 0);

    /// <summary>"#RRGGBB" or "#RRGGBBAA", the sign may be missing. Opaque white when the text is no colour.</summary>
    public static Colour Parse(string? text) => TryParse(text, out Colour colour) ? colour : White;

    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        text = text.Trim().TrimStart('#');
        bool isColour = uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value) && text.Length is 6 or 8;
        uint rgba = text.Length == 6 ? value << 8 | 0xFF : value;
        colour = isColour ? FromBytes((byte)(rgba >> 24), (byte)(rgba >> 16), (byte)(rgba >> 8), (byte)rgba) : default;
        return isColour;
    }

    public static Colour FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    public static Colour FromVector(Vector4 rgba) => new(rgba.X, rgba.Y, rgba.Z, rgba.W);

    public static Colour Lerp(Colour from, Colour to, float fraction) =>
        FromVector(Vector4.Lerp(from.ToVector(), to.ToVector(), MathEx.Clamp01(fraction)));

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    public Vector4 ToVector() => new(R, G, B, A);

    /// <summary>Four bytes in memory order r, g, b, a, as vertices and pictures hold them.</summary>
    public uint ToBytes() => ToByte(R) | ToByte(G) << 8 | ToByte(B) << 16 | ToByte(A) << 24;

    /// <summary>"#RRGGBBAA", which <see cref="Parse"/> reads back.</summary>
    public override string ToString() => $"#{ToByte(R):X2}{ToByte(G):X2}{ToByte(B):X2}{ToByte(A):X2}";

    private static uint ToByte(float part) => (uint)MathEx.RoundToInt(MathEx.Clamp01(part) * 255);
}
