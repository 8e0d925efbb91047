/*
 * Turns written colours into packed 32-bit values, and packed values to and from float colours. A
 * packed value holds red in its lowest byte and alpha in its highest. TryRead splits off the share
 * behind the slash, reads the hex digits or looks the name up, and has Fade apply the share. Names
 * sit in one static table that Name writes to, so a theme's name must be set before a text uses
 * it.
 */
using System.Globalization;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>Colours as layouts, themes and tags write them: <c>#RRGGBB</c>, <c>#RRGGBBAA</c> or a name, with <c>/84</c> for 84 %.</summary>
internal static class ColourNames
{
    private static readonly Dictionary<string, uint> s_plain = new()
    {
        ["white"] = 0xFFFFFFFF, ["black"] = 0xFF000000, ["red"] = 0xFF0000FF, ["green"] = 0xFF00FF00, ["blue"] = 0xFFFF0000,
        ["yellow"] = 0xFF00FFFF, ["orange"] = 0xFF0080FF, ["purple"] = 0xFFF020A0, ["grey"] = 0xFF808080, ["clear"] = 0,
    };

    private static readonly Dictionary<string, uint> s_named = new(s_plain);
    /// <summary>
    /// A view on s_named, so names set later are found through it too. Static fields are set up in
    /// written order, so it must stay below s_named.
    /// </summary>
    private static readonly Dictionary<string, uint>.AlternateLookup<ReadOnlySpan<char>> s_lookup = s_named.GetAlternateLookup<ReadOnlySpan<char>>();

    public static void Name(string name, uint colour) => s_named[name] = colour;

    /// <summary>RGBA bytes, red in the lowest.</summary>
    public static bool TryRead(ReadOnlySpan<char> text, out uint colour)
    {
        colour = 0;
        int slash = text.IndexOf('/');
        float share = 1;
        if (slash > 0)
        {
            if (!float.TryParse(text[(slash + 1)..], NumberStyles.Float, CultureInfo.InvariantCulture, out float percent))
            {
                return false;
            }

            share = Math.Clamp(percent / 100, 0, 1);
            text = text[..slash];
        }

        if (text.IsEmpty || !(text[0] == '#' ? TryReadHex(text[1..], out colour) : s_lookup.TryGetValue(text, out colour)))
        {
            return false;
        }

        colour = Fade(colour, share);
        return true;
    }

    /// <summary>
    /// Scales the alpha already there: #FF000080/50 gives 128 * 0.5 = 64. Adding 0.5 rounds, since
    /// the cast cuts off.
    /// </summary>
    public static uint Fade(uint colour, float alpha) =>
        alpha >= 1 ? colour : (colour & 0xFFFFFF) | ((uint)(((colour >> 24) * alpha) + 0.5f) << 24);

    public static uint Pack(in Colour colour) => Byte(colour.R) | (Byte(colour.G) << 8) | (Byte(colour.B) << 16) | (Byte(colour.A) << 24);

    public static Colour Unpack(uint colour) =>
        new((colour & 255) / 255f, ((colour >> 8) & 255) / 255f, ((colour >> 16) & 255) / 255f, (colour >> 24) / 255f);

    private static uint Byte(float part) => (uint)((Math.Clamp(part, 0, 1) * 255) + 0.5f);

    private static bool TryReadHex(ReadOnlySpan<char> digits, out uint colour)
    {
        colour = 0;
        if (digits.Length is not (6 or 8) || !uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out uint value))
        {
            return false;
        }

        // #FF8000 reads as 0xFF8000, becomes 0xFF8000FF with full alpha, and reversing its bytes
        // gives 0xFF0080FF, with red lowest.
        colour = BitConverter.IsLittleEndian ? System.Buffers.Binary.BinaryPrimitives.ReverseEndianness(digits.Length == 6 ? (value << 8) | 0xFF : value) : value;
        return true;
    }
}
