using System.Globalization;

namespace Tovan.Engine.Interface;

/// <summary>Turns a source text into characters, its tags into their looks. Anything that is no known tag stays as it was typed.</summary>
internal static class TextReader
{
    /// <summary>A tag is never longer; a lone "&lt;" in a long text costs no search to its end.</summary>
    private const int LongestTag = 128;

    /// <summary>More marks on one letter would climb over the neighbouring lines.</summary>
    private const int MostMarksInRow = 2;

    // Main thread only; kept, so that a changing text allocates nothing.
    private static readonly List<uint> s_colours = [];
    private static readonly List<float> s_sizes = [];
    private static readonly List<FontStyle> s_fonts = [];

    public static void Read(string text, float size, FontStyle style, bool isRich, bool isOneLine, List<TextCharacter> into, List<string> names)
    {
        s_colours.Clear();
        s_sizes.Clear();
        s_fonts.Clear();
        Look look = new() { Size = size, Style = style, FirstSize = size, StaysUpright = Arabic.HasLetters(text) };
        bool isOrdered = Arabic.NeedsShaping(text);
        int marks = 0;
        for (int i = 0; i < text.Length;)
        {
            if (into.Count >= TextLayout.LongestText)
            {
                Add(into, 0x2026, i, look);
                return;
            }

            if (isRich && text[i] == '<' && TryReadTag(text, i, ref look, into, names, out int end))
            {
                i = end;
                continue;
            }

            int source = i;
            int code = CodePoint.Read(text, ref i);
            if (code == RichText.StandsForBracket)
            {
                code = '<';
            }

            if (isOrdered && code is Bidi.IsolateStart or Bidi.IsolateEnd)
            {
                into.Add(new TextCharacter { Code = code, Source = source, Size = look.Size, Style = look.Style });
                continue;
            }

            marks = IsCombining(code) ? marks + 1 : 0;
            if (IsInvisible(code) || marks > MostMarksInRow || Arabic.IsMark(code))
            {
                continue;
            }

            Add(into, isOneLine && code == '\n' ? ' ' : code, source, look);
        }
    }

    private static bool IsCombining(int code) => code is (>= 0x300 and <= 0x36F) or (>= 0x1AB0 and <= 0x1AFF) or (>= 0x20D0 and <= 0x20FF) or (>= 0x483 and <= 0x489) or (>= 0xE31 and <= 0xE4E);

    /// <summary>Controls, among them those that would turn the direction of what follows.</summary>
    private static bool IsInvisible(int code) =>
        (code < ' ' && code is not ('\n' or '\t')) || code is (>= 0x7F and < 0xA0) or (>= 0x200B and <= 0x200F) or (>= 0x2028 and <= 0x202E) or (>= 0x2060 and <= 0x206F) or 0xFEFF or (>= 0xFE00 and <= 0xFE0F);

    private static void Add(List<TextCharacter> into, int code, int source, in Look look)
    {
        FontStyle style = look.StaysUpright ? look.Style & ~FontStyle.Slanted : look.Style;
        FaceGlyph glyph = code == '\n' ? default : FontFaces.Find(style, code == '\t' ? ' ' : code);
        into.Add(new TextCharacter
        {
            Code = code,
            Source = source,
            Advance = glyph.Advance * look.Size * (code == '\t' ? 4 : 1),
            Size = look.Size,
            Face = glyph.Face,
            Glyph = glyph.Glyph,
            Style = style,
            Colour = look.Colour,
            IsUnderlined = look.IsUnderlined && code != '\n',
            Link = look.Link,
        });
    }

    private static bool TryReadTag(string text, int start, ref Look look, List<TextCharacter> into, List<string> names, out int end)
    {
        ReadOnlySpan<char> rest = text.AsSpan(start, Math.Min(LongestTag, text.Length - start));
        int close = rest.IndexOf('>');
        end = start + close + 1;
        if (close < 2)
        {
            return false;
        }

        ReadOnlySpan<char> tag = rest[1..close];
        int cut = tag.IndexOfAny('=', ' ');
        ReadOnlySpan<char> name = cut < 0 ? tag : tag[..cut];
        ReadOnlySpan<char> written = cut < 0 ? default : tag[(cut + 1)..].Trim();
        ReadOnlySpan<char> value = written.Trim('"').Trim('\'');
        switch (name)
        {
            case "b":
                Push(s_fonts, look.Style);
                look.Style |= FontStyle.Bold;
                return true;
            case "i":
                Push(s_fonts, look.Style);
                look.Style |= FontStyle.Slanted;
                return true;
            case "font":
                Push(s_fonts, look.Style);
                look.Style = value.Contains("bold", StringComparison.OrdinalIgnoreCase) || value.Contains("medium", StringComparison.OrdinalIgnoreCase) ? look.Style | FontStyle.Bold : look.Style;
                return true;
            case "/b" or "/i" or "/font":
                look.Style = Pop(s_fonts, look.Style);
                return true;
            case "u":
                look.IsUnderlined = true;
                return true;
            case "/u":
                look.IsUnderlined = false;
                return true;
            case "br":
                Add(into, '\n', start, look);
                return true;
            case "color":
                if (!ColourNames.TryRead(value, out uint colour))
                {
                    return false;
                }

                Push(s_colours, look.Colour);
                look.Colour = colour;
                return true;
            case "/color":
                look.Colour = Pop(s_colours, look.Colour);
                return true;
            case "size":
                if (!TryReadSize(value, look, out float size))
                {
                    return false;
                }

                Push(s_sizes, look.Size);
                look.Size = size;
                return true;
            case "/size":
                look.Size = Pop(s_sizes, look.Size);
                return true;
            case "link":
                look.Link = AddName(names, value);
                return true;
            case "/link":
                look.Link = 0;
                return true;
            case "sprite":
                AddSprite(written, start, look, into, names);
                return true;
            default:
                if (name.StartsWith("#") && ColourNames.TryRead(name, out uint direct))
                {
                    Push(s_colours, look.Colour);
                    look.Colour = direct;
                    return true;
                }

                return false;
        }
    }

    /// <summary>A name, an index into the theme's list, or <c>name="…"</c> and <c>index=…</c>. A name in quotes with an index behind it is a sheet of its own.</summary>
    private static void AddSprite(ReadOnlySpan<char> value, int source, in Look look, List<TextCharacter> into, List<string> names)
    {
        int equals = value.LastIndexOf('=');
        ReadOnlySpan<char> name = value.StartsWith("\"") ? value[1..] : equals < 0 ? value : value[(equals + 1)..].Trim('"');
        name = name.IndexOf('"') is var end and >= 0 ? name[..end] : name;
        into.Add(new TextCharacter { Code = 0xFFFC, Source = source, Advance = look.Size * 1.15f, Size = look.Size, Colour = look.Colour, Link = look.Link, Sprite = AddName(names, name) });
    }

    private static short AddName(List<string> names, ReadOnlySpan<char> name)
    {
        for (int i = 0; i < names.Count; i++)
        {
            if (name.SequenceEqual(names[i]))
            {
                return (short)(i + 1);
            }
        }

        if (names.Count >= short.MaxValue)
        {
            return 0;
        }

        names.Add(name.ToString());
        return (short)names.Count;
    }

    /// <summary>Canvas units, a share such as 150 %, or a difference such as +4. Kept within what a screen can bear.</summary>
    private static bool TryReadSize(ReadOnlySpan<char> value, in Look look, out float size)
    {
        bool isShare = value.EndsWith("%");
        size = 0;
        if (!float.TryParse(isShare ? value[..^1] : value, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) || !float.IsFinite(number))
        {
            return false;
        }

        bool isDifference = value[0] is '+' or '-';
        size = Math.Clamp(isShare ? look.FirstSize * number / 100 : isDifference ? look.Size + number : number, 1, 400);
        return true;
    }

    private static void Push<T>(List<T> stack, T value)
    {
        if (stack.Count < 64)
        {
            stack.Add(value);
        }
    }

    private static T Pop<T>(List<T> stack, T otherwise)
    {
        if (stack.Count == 0)
        {
            return otherwise;
        }

        T value = stack[^1];
        stack.RemoveAt(stack.Count - 1);
        return value;
    }

    private struct Look
    {
        public float Size;
        public float FirstSize;
        public FontStyle Style;

        /// <summary>Arabic has no slanted letters: its signs and digits do not lean either.</summary>
        public bool StaysUpright;
        public uint Colour;
        public bool IsUnderlined;
        public short Link;
    }
}
