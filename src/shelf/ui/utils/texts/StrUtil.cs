/*
 * Joins strings, rewrites names, paths and letter case, and fills numbered templates. GetStrChunk
 * is the parser: it reads a template one character at a time and returns chunks, where number 0
 * marks plain text and a higher number marks a key. ReplaceKeyToValue walks those chunks and puts
 * the result together, and ReplaceText does the same with the key name fixed to "text". The parser
 * collects its chunks in one static list shared by all calls, so calls to it must not overlap.
 */
using System.Globalization;
using System.Text;

namespace QaviFramework;

/// <summary>Joins and rewrites texts, and fills templates with numbered keys such as {text1}.</summary>
public static class StrUtil
{
    /// <summary>
    /// Working buffer of GetStrChunk. It is empty between calls, and callers get a copy of it.
    /// </summary>
    private static readonly List<StrChunk> g_cacheStrChunkList = [];

    /// <summary>
    /// What the parser has just read: ReadyReadKey follows an opening brace, ReadKey a letter of
    /// the key, ReadIndex a digit, and Escape a closing brace that still needs its twin.
    /// </summary>
    public enum ReadChunkState
    {
        ReadText = 0,
        ReadyReadKey = 1,
        ReadKey = 2,
        ReadIndex = 3,
        Escape = 4,
    }

    public static string Concat(string? str1, string? str2) => string.Concat(str1, str2);

    public static string Concat(string? str1, string? str2, string? str3) => string.Concat(str1, str2, str3);

    public static string Concat(params string?[] parts) => string.Concat(parts);

    /// <summary>
    /// Numbers and dates are written in the invariant culture, so 1.5 gives "1.5" whatever the
    /// system's language is. A null part adds nothing.
    /// </summary>
    public static string Concat(params object?[] parts)
    {
        StringBuilder text = SbPool.Get();
        foreach (object? part in parts)
        {
            text.Append(CultureInfo.InvariantCulture, $"{part}");
        }

        return SbPool.PutAndToStr(text);
    }

    /// <summary>"ui_main_panel" gives "UiMainPanel".</summary>
    public static string FormatName(string? name)
    {
        StringBuilder text = SbPool.Get();
        bool startsWord = true;
        foreach (char character in name ?? "")
        {
            if (character != '_')
            {
                // In ASCII a small letter stands 32 above its capital, so 'a' (97) becomes 'A'
                // (65). Other characters stay, and they use up the start of the word: "a_1b" gives
                // "A1b".
                text.Append(startsWord && char.IsAsciiLetterLower(character) ? (char)(character - 32) : character);
            }

            startsWord = character == '_';
        }

        return SbPool.PutAndToStr(text);
    }

    /// <summary>Cuts at the last dot, wherever it stands.</summary>
    public static string ReplacePathExtension(string path, string newExtension)
    {
        int dot = path.LastIndexOf('.');
        // The new extension may come with or without its dot: "a/b.png" becomes "a/b.jpg" for both
        // "jpg" and ".jpg". It needs at least one character, because its first one is read. A path
        // without a dot just gets the extension added.
        return (dot < 0 ? path : path[..dot]) + (newExtension[0] == '.' ? "" : ".") + newExtension;
    }

    /// <summary>Only A to Z; an unchanged text comes back as it is.</summary>
    public static string ToLower(string? s) =>
        string.IsNullOrEmpty(s) ? "" : s.AsSpan().ContainsAnyInRange('A', 'Z') ? string.Create(s.Length, s, Lower) : s;

    /// <summary>Cuts a template into texts and keys. "{{" and "}}" stand for single braces.</summary>
    /// <param name="value">Keys are lower-case letters and a number from 1 on.</param>
    /// <param name="throwError">Refuse what is no proper key; otherwise it stays as text.</param>
    /// <exception cref="FormatException">Something is wrong, and <paramref name="throwError"/> is set.</exception>
    /// <exception cref="OverflowException">A number above 255.</exception>
    public static StrChunk[] GetStrChunk(string? value, bool throwError = false)
    {
        value ??= "";
        StringBuilder text = new();
        StringBuilder key = new();
        StringBuilder digits = new();
        ReadChunkState state = ReadChunkState.ReadText;
        try
        {
            for (int i = 0; i < value.Length; i++)
            {
                char c = value[i];
                switch (state)
                {
                    case ReadChunkState.ReadText when c == '{':
                        state = ReadChunkState.ReadyReadKey;
                        break;
                    case ReadChunkState.ReadText when c == '}':
                        // Nothing is written yet: only the next character shows whether this brace
                        // is the first half of "}}".
                        state = ReadChunkState.Escape;
                        break;
                    case ReadChunkState.ReadText:
                        text.Append(c);
                        break;
                    case ReadChunkState.ReadyReadKey when c == '{':
                        text.Append(c);
                        state = ReadChunkState.ReadText;
                        break;
                    case ReadChunkState.ReadyReadKey or ReadChunkState.ReadKey when char.IsAsciiLetterLower(c):
                        key.Append(c);
                        state = ReadChunkState.ReadKey;
                        break;
                    // The first digit can't be 0, which keeps number 0 free as the mark of plain
                    // text. Later digits may be 0, as in {text10}.
                    case ReadChunkState.ReadKey when c is >= '1' and <= '9':
                    case ReadChunkState.ReadIndex when char.IsAsciiDigit(c):
                        digits.Append(c);
                        state = ReadChunkState.ReadIndex;
                        break;
                    case ReadChunkState.ReadIndex when c == '}':
                        // The text before a key is added even when it is empty, so "{a1}" gives
                        // ("", 0) and then ("a", 1).
                        g_cacheStrChunkList.Add(new StrChunk(text.ToString(), 0));
                        // A number above 255 throws here whether or not throwError is set.
                        g_cacheStrChunkList.Add(new StrChunk(key.ToString(), byte.Parse(digits.ToString(), CultureInfo.InvariantCulture)));
                        text.Clear();
                        key.Clear();
                        digits.Clear();
                        state = ReadChunkState.ReadText;
                        break;
                    case ReadChunkState.Escape when c == '}':
                        text.Append(c);
                        state = ReadChunkState.ReadText;
                        break;
                    default:
                        if (throwError)
                        {
                            throw new FormatException(Describe(state, value, i));
                        }

                        // What was held back as a possible key returns to the text together with
                        // the character that broke it. In "{A} x" the 'A' puts back "{A", then the
                        // blank puts back "} ", and the whole stays one text chunk.
                        text.Append(state == ReadChunkState.Escape ? '}' : '{').Append(key).Append(digits).Append(c);
                        key.Clear();
                        digits.Clear();
                        state = ReadChunkState.ReadText;
                        break;
                }
            }

            // The strict mode also refuses a template that ends inside a key or after a single
            // closing brace.
            if (throwError && state != ReadChunkState.ReadText)
            {
                throw new FormatException("没有正确结束, state=" + state);
            }

            text.Append(key).Append(digits);
            // No empty chunk is added at the end, so a null or empty template gives an empty
            // array.
            if (text.Length > 0)
            {
                g_cacheStrChunkList.Add(new StrChunk(text.ToString(), 0));
            }

            return [.. g_cacheStrChunkList];
        }
        finally
        {
            // Runs after the copy for the caller is made, and after an exception too. Without it
            // the next call would return these chunks again before its own.
            g_cacheStrChunkList.Clear();
        }
    }

    /// <summary>{name2} becomes the second value; keys without a value and other keys stay.</summary>
    public static string ReplaceKeyToValue(string? template, string keyName, string[] values)
    {
        StringBuilder text = SbPool.Get();
        // The template is parsed without throwError, so a malformed key passes through as text
        // instead of stopping the caller.
        foreach ((string part, byte number) in GetStrChunk(template))
        {
            if (number == 0)
            {
                text.Append(part);
            }
            else if (part == keyName && number <= values.Length)
            {
                // Keys count from 1 and the array from 0: {text1} takes values[0].
                text.Append(values[number - 1]);
            }
            else
            {
                // The parser took the braces off, so they are put back here. With two values,
                // {text3} comes out as {text3}.
                text.Append('{').Append(part).Append(number).Append('}');
            }
        }

        return SbPool.PutAndToStr(text);
    }

    /// <summary>Fills {text1}, {text2} and so on.</summary>
    public static string ReplaceText(string? text, params string[] param) => ReplaceKeyToValue(text, "text", param);

    /// <summary>
    /// Both texts have the same length, and each character is either moved by 32 or copied.
    /// Capitals outside A to Z, such as 'Ä', are copied.
    /// </summary>
    private static void Lower(Span<char> into, string from)
    {
        for (int i = 0; i < into.Length; i++)
        {
            into[i] = from[i] is >= 'A' and <= 'Z' ? (char)(from[i] + 32) : from[i];
        }
    }

    /// <summary>
    /// The index is that of the refused character. In the Escape state there is at least one
    /// character before it, the closing brace that led there. The last case serves ReadIndex, since
    /// ReadText accepts every character.
    /// </summary>
    private static string Describe(ReadChunkState state, string text, int index) => state switch
    {
        ReadChunkState.Escape => $"text={text}, index={index}, chr='{text[index]}'：此处只能出现'{text[index - 1]}'",
        ReadChunkState.ReadyReadKey => $"text={text}, index={index}, chr='{text[index]}', 此处只能出现小写英文字符",
        ReadChunkState.ReadKey => $"text={text}, index={index}, chr='{text[index]}', 此处只能出现小写英文或1-9的数字",
        _ => $"text={text}, index={index}, chr='{text[index]}', 0-9的数字或'}}'",
    };
}
