using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tovan.Engine.Interface;

/// <summary>Letters as pixels, drawn on demand at the very size they are shown in: that keeps text sharp in every window.</summary>
internal static unsafe class GlyphPictures
{
    private const int LargestGlyph = 512;

    private static readonly Dictionary<ulong, GlyphPicture> s_known = [];
    private static readonly Dictionary<int, SKFont> s_fonts = [];
    private static readonly SKBitmap s_paper = new(new SKImageInfo(LargestGlyph, LargestGlyph, SKColorType.Alpha8, SKAlphaType.Premul));
    private static readonly SKCanvas s_canvas = new(s_paper);

    // The rasteriser thickens light text and thins dark text by the paint's colour; a grey paint keeps dark text readable.
    private static readonly SKPaint s_light = new() { IsAntialias = true, Color = SKColors.White };
    private static readonly SKPaint s_dark = new() { IsAntialias = true, Color = new SKColor(128, 128, 128) };

    public static AtlasTexture Atlas { get; } = new(2048, 3, isColoured: false);

    public static void Clear()
    {
        s_known.Clear();
        foreach (SKFont font in s_fonts.Values)
        {
            font.Dispose();
        }

        s_fonts.Clear();
        Atlas.Clear();
    }

    /// <param name="quarterPixels">The letter size in quarters of a pixel.</param>
    /// <param name="shift">How many quarters of a pixel the letter stands right of a whole pixel.</param>
    public static GlyphPicture Find(byte face, ushort glyph, int quarterPixels, int shift, bool isDark)
    {
        ulong key = face | ((ulong)glyph << 8) | ((ulong)quarterPixels << 24) | ((ulong)shift << 56) | (isDark ? 1ul << 60 : 0);
        if (s_known.TryGetValue(key, out GlyphPicture known))
        {
            return known;
        }

        return s_known[key] = Draw(face, glyph, quarterPixels, shift, isDark);
    }

    private static GlyphPicture Draw(byte face, ushort glyph, int quarterPixels, int shift, bool isDark)
    {
        int fontKey = (face << 24) | quarterPixels;
        if (!s_fonts.TryGetValue(fontKey, out SKFont? font))
        {
            font = FontFaces.MakeFont(face, quarterPixels / 4f);
            font.Edging = SKFontEdging.Antialias;
            s_fonts[fontKey] = font;
        }

        ReadOnlySpan<ushort> glyphs = [glyph];
        Span<float> widths = stackalloc float[1];
        Span<SKRect> bounds = stackalloc SKRect[1];
        font.GetGlyphWidths(glyphs, widths, bounds, null);
        SKRect box = bounds[0];
        if (box.Width <= 0 || box.Height <= 0)
        {
            return default;
        }

        int left = (int)MathF.Floor(box.Left) - 1;
        int top = (int)MathF.Floor(box.Top) - 1;
        int width = Math.Min(LargestGlyph, (int)MathF.Ceiling(box.Right) + 2 - left);
        int height = Math.Min(LargestGlyph, (int)MathF.Ceiling(box.Bottom) + 1 - top);
        s_canvas.Clear(SKColors.Transparent);
        using (SKTextBlob? blob = SKTextBlob.Create(MemoryMarshal.AsBytes(glyphs), SKTextEncoding.GlyphId, font))
        {
            s_canvas.DrawText(blob, -left + (shift / 4f), -top, isDark ? s_dark : s_light);
        }

        return Atlas.TryAdd(width, height, (void*)s_paper.GetPixels(), s_paper.RowBytes, out int x, out int y, out int layer)
            ? new GlyphPicture((short)x, (short)y, (short)width, (short)height, (short)left, (short)top, (byte)layer)
            : default;
    }
}

/// <summary>Where a letter's pixels lie in the atlas, and where they go from the pen.</summary>
internal readonly record struct GlyphPicture(short X, short Y, short Width, short Height, short Left, short Top, byte Layer);
