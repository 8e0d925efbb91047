using System.Buffers;
using System.Text;

namespace Tovan.Engine.Interface;

/// <summary>Puts foreign text into texts with tags and place-holders, safely.</summary>
public static class RichText
{
    /// <summary>A private character that texts draw as "&lt;": it can open no tag.</summary>
    internal const int StandsForBracket = 0xE03C;

    private static readonly SearchValues<char> s_numberSigns = SearchValues.Create("0123456789.,:/");

    /// <summary>Makes a player's text harmless inside a text with tags: it shows as typed.</summary>
    public static string Escape(string text) => text.Replace('<', (char)StandsForBracket);

    /// <summary>Fills <c>{0}</c>, <c>{1}</c>… and never fails: too few values and stray braces stay as they stand, and values are not searched again.</summary>
    /// <remarks>Where scripts of both directions meet, each value keeps its own, and turns nothing around it.</remarks>
    public static string Format(string pattern, params ReadOnlySpan<object?> values)
    {
        string text = Fill(pattern, values, isolates: false);
        return Arabic.NeedsShaping(text) ? Fill(pattern, values, isolates: true) : text;
    }

    /// <summary>The same with values that nobody has checked, such as names of players: nothing in them counts as a tag.</summary>
    public static string FormatPlain(string pattern, params object?[] values) =>
        Format(pattern, Array.ConvertAll(values, static value => value is string words ? Escape(words) : value));

    /// <summary>Words within others: they run in their own direction and turn nothing around them.</summary>
    public static string Isolate(string text)
    {
        int open = 0;
        foreach (char c in text)
        {
            open += c switch { Bidi.IsolateStart => 1, Bidi.IsolateEnd => -1, _ => 0 };
            if (open < 0)
            {
                break;
            }
        }

        // A name with only half of a pair would take the rest of the sentence with it.
        string whole = open == 0 ? text : text.Replace($"{Bidi.IsolateStart}", "").Replace($"{Bidi.IsolateEnd}", "");
        return $"{Bidi.IsolateStart}{whole}{Bidi.IsolateEnd}";
    }

    /// <summary>Who speaks, and what: the line runs as the words do, with the speaker where it begins.</summary>
    public static string Line(string speaker, string words) => Arabic.NeedsShaping(speaker + words) ? $"{Isolate(speaker)}: {words}" : $"{speaker}: {words}";

    /// <summary>Names one after the other, in the direction of the sentence that they are put into.</summary>
    public static string List(string comma, params ReadOnlySpan<string> names) =>
        Format(string.Join($"{comma} ", Enumerable.Range(0, names.Length).Select(static i => $"{{{i}}}")), [.. names]);

    private static string Fill(string pattern, ReadOnlySpan<object?> values, bool isolates)
    {
        StringBuilder result = new(pattern.Length + 16);
        for (int i = 0; i < pattern.Length; i++)
        {
            char c = pattern[i];
            if (c is '{' or '}' && i + 1 < pattern.Length && pattern[i + 1] == c)
            {
                result.Append(c);
                i++;
                continue;
            }

            int close = c == '{' ? pattern.AsSpan(i, Math.Min(32, pattern.Length - i)).IndexOf('}') : -1;
            if (close < 2 || !TryFind(pattern.AsSpan(i + 1, close - 1), values, out string? text))
            {
                result.Append(c);
                continue;
            }

            result.Append(isolates && !IsNumber(text) && !IsInTag(pattern.AsSpan(0, i)) ? Isolate(text!) : text);
            i += close;
        }

        return result.ToString();
    }

    /// <summary>Numbers fit into any direction, and "3/10" stays together.</summary>
    private static bool IsNumber(string? text) => text.AsSpan().IndexOfAnyExcept(s_numberSigns) < 0;

    /// <summary>What a tag names, such as a link, must arrive as it is.</summary>
    private static bool IsInTag(ReadOnlySpan<char> before) => before.LastIndexOf('<') > before.LastIndexOf('>');

    private static bool TryFind(ReadOnlySpan<char> holder, ReadOnlySpan<object?> values, out string? text)
    {
        int colon = holder.IndexOf(':');
        ReadOnlySpan<char> number = colon < 0 ? holder : holder[..colon];
        text = null;
        if (!int.TryParse(number, System.Globalization.NumberStyles.None, System.Globalization.CultureInfo.InvariantCulture, out int index) || index >= values.Length)
        {
            return false;
        }

        object? value = values[index];
        string? format = colon < 0 ? null : holder[(colon + 1)..].ToString();
        try
        {
            text = value is IFormattable formattable ? formattable.ToString(format, System.Globalization.CultureInfo.InvariantCulture) : value?.ToString();
        }
        catch (FormatException)
        {
            text = value?.ToString();
        }

        return true;
    }
}
