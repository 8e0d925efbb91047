using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Tovan.Engine.Interface;

/// <summary>Words in drawings: <c>&lt;text data-key="Common.Cancel" x="130" y="60" font-size="72" fill="#FFF"/></c> writes a row of the language tables, its middle at x, its line at y. What stands in the element takes the place of the row's {0}.</summary>
internal static class DrawnWords
{
    private const string Key = "data-key";

    private static readonly TextLayout s_layout = new();

    public static bool Has(string svg) => svg.Contains(Key, StringComparison.Ordinal);

    /// <summary>The drawing with its words as outlines of the game's own letters, in the language of now.</summary>
    public static string Write(string svg)
    {
        XElement drawing = XElement.Parse(svg);
        float room = Number(drawing, "width", float.MaxValue);
        foreach (XElement words in drawing.Descendants().Where(static e => e.Attribute(Key) is not null).ToArray())
        {
            string key = words.Attribute(Key)!.Value;
            string text = (Localisation.Translate(key) ?? key).Replace("{0}", words.Value, StringComparison.Ordinal);
            string outline = Outline(text, Number(words, "x", 0), Number(words, "y", 0), Number(words, "font-size", 30), room);
            words.ReplaceWith(new XElement(
                words.Name.Namespace + "path",
                words.Attributes().Where(static a => a.Name.LocalName is not (Key or "x" or "y" or "font-size")),
                new XAttribute("d", outline)));
        }

        return drawing.ToString(SaveOptions.DisableFormatting);
    }

    private static float Number(XElement element, string name, float otherwise) =>
        element.Attribute(name) is { } value ? float.Parse(value.Value, CultureInfo.InvariantCulture) : otherwise;

    /// <param name="room">Longer words are written smaller.</param>
    private static string Outline(string text, float middle, float line, float size, float room)
    {
        s_layout.Read(text, size, FontStyle.BoldSlanted, isRich: false, isOneLine: true);
        s_layout.Break(0, 0, wraps: false, TextOverflow.Show, TextAlignment.TopLeft);
        float scale = MathF.Min(1, room / s_layout.Width);
        using SKPathBuilder outline = new();
        foreach (ref readonly PlacedGlyph glyph in s_layout.Glyphs)
        {
            using SKFont font = FontFaces.MakeFont(glyph.Face, glyph.Size * scale);
            using SKPath? letter = font.GetGlyphPath(glyph.Glyph);
            if (letter is not null)
            {
                outline.AddPath(letter, middle + ((glyph.X - (s_layout.Width / 2)) * scale), line);
            }
        }

        using SKPath whole = outline.Detach();
        return whole.ToSvgPathData();
    }
}
