using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using SkiaSharp;

namespace Tovan.Engine.Interface;

/// <summary>The game's own fonts, the same files on every machine. Each style tries Latin, Arabic, then Chinese.</summary>
internal static class FontFaces
{
    /// <summary>Parts of the letter size.</summary>
    public const float LineHeight = 1.30f;
    public const float CapitalHeight = 0.714f;

    private const int ChineseFace = 6;

    // Chinese comes in one weight only: this is the same face, thickened.
    private const int ThickenedFace = 7;

    private static readonly string[] s_files =
    [
        "NotoSans-Regular.ttf", "NotoSans-Bold.ttf", "NotoSans-Italic.ttf", "NotoSans-BoldItalic.ttf",
        "NotoSansArabic-Regular.ttf", "NotoSansArabic-Bold.ttf", "DroidSansFallbackFull.ttf",
    ];

    private static readonly byte[][] s_chains = [[0, 4, ChineseFace], [1, 5, ThickenedFace], [2, 4, ChineseFace], [3, 5, ThickenedFace]];
    private static readonly Dictionary<int, FaceGlyph> s_known = [];

    // SPEED: most letters are these, and every changed text asks for each of its letters.
    private static readonly FaceGlyph[] s_latin = new FaceGlyph[4 * 256];
    private static SKTypeface[]? s_faces;
    private static SKFont[] s_rulers = [];

    public static SKTypeface[] Faces => s_faces ??= Load();

    public static SKFont MakeFont(int face, float size) => MakeFont(Faces, face, size);

    /// <summary>The glyph of a character, with its advance in parts of the size. Glyph 0 is the empty box.</summary>
    public static FaceGlyph Find(FontStyle style, int code)
    {
        if (code < 256)
        {
            ref FaceGlyph latin = ref s_latin[((int)style * 256) + code];
            if (!latin.IsKnown)
            {
                latin = Search(style, code);
            }

            return latin;
        }

        int key = ((int)style << 24) | code;
        if (!s_known.TryGetValue(key, out FaceGlyph found))
        {
            s_known[key] = found = Search(style, code);
        }

        return found;
    }

    /// <summary>Whether one of the fonts has it, or it needs none: signs that only steer how others are written.</summary>
    public static bool CanDraw(int code) =>
        Rune.GetUnicodeCategory(new Rune(code)) is UnicodeCategory.Control or UnicodeCategory.Format || Find(FontStyle.Regular, code).Glyph != 0;

    private static FaceGlyph Search(FontStyle style, int code)
    {
        _ = Faces;
        foreach (byte face in s_chains[(int)style])
        {
            ushort glyph = s_rulers[face].GetGlyph(code);
            if (glyph != 0)
            {
                return new FaceGlyph(true, face, glyph, Measure(face, glyph));
            }
        }

        return new FaceGlyph(true, s_chains[(int)style][0], 0, Measure(s_chains[(int)style][0], 0));
    }

    private static float Measure(int face, ushort glyph)
    {
        Span<float> width = stackalloc float[1];
        s_rulers[face].GetGlyphWidths([glyph], width, default);
        return width[0] / 1000;
    }

    private static SKFont MakeFont(SKTypeface[] faces, int face, float size) =>
        new(faces[face], size) { Subpixel = true, Hinting = SKFontHinting.None, LinearMetrics = true, Embolden = face == ThickenedFace };

    private static SKTypeface[] Load()
    {
        SKTypeface[] faces = new SKTypeface[s_files.Length + 1];
        for (int i = 0; i < s_files.Length; i++)
        {
            string file = Assets.InstalledFile("interface", "fonts", s_files[i]);
            if (SKTypeface.FromFile(file) is { } face)
            {
                faces[i] = face;
            }
            else
            {
                Log.Error($"The font '{file}' cannot be read.");
                faces[i] = SKTypeface.Default;
            }
        }

        faces[ThickenedFace] = faces[ChineseFace];

        // Measured once at a large size, so that lines break at the same words in every window.
        s_rulers = [.. faces.Select((_, i) => MakeFont(faces, i, 1000))];
        return faces;
    }
}

/// <summary>A glyph of one of the faces and how far it moves the pen, in parts of the size.</summary>
[StructLayout(LayoutKind.Auto)]
internal readonly record struct FaceGlyph(bool IsKnown, byte Face, ushort Glyph, float Advance);
