using System.Text;

namespace Tovan.Engine;

/// <summary>Reads characters out of UTF-16 text that other players wrote.</summary>
public static class CodePoint
{
    /// <summary>The character at <paramref name="at"/>, which moves on. Half a surrogate pair gives the replacement character.</summary>
    public static int Read(ReadOnlySpan<char> text, ref int at)
    {
        char first = text[at++];
        if (!char.IsSurrogate(first))
        {
            return first;
        }

        return at < text.Length && Rune.TryCreate(first, text[at], out Rune rune) && at++ > 0 ? rune.Value : 0xFFFD;
    }
}
