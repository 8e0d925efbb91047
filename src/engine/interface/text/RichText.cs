using System.Text;

namespace Tovan.Engine.Interface;

/// <summary>Puts foreign text into texts with tags and place-holders, safely.</summary>
public static class RichText
{
    /// <summary>A private character that texts draw as "&lt;": it can open no tag.</summary>
    internal const int StandsForBracket = 0xE03C;

    /// <summary>Makes a player's text harmless inside a text with tags: it shows as typed.</summary>
    public static string Escape(string text) => text.Replace('<', (char)StandsForBracket);

    /// <summary>Fills <c>{0}</c>, <c>{1}</c>… and never fails: too few values and stray braces stay as they stand, and values are not searched again.</summary>
    public static string Format(string pattern, params ReadOnlySpan<object?> values)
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

            result.Append(text);
            i += close;
        }

        return result.ToString();
    }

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
