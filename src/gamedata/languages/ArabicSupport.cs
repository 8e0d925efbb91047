using System.Text;
using System.Text.RegularExpressions;
using Tovan.Engine;

namespace Tovan.Translate;

/// <summary>Tells Arabic texts from others and puts them into display order, with their tags in place. Each text is converted once.</summary>
public static partial class ArabicSupport
{
    private static readonly Dictionary<(string Text, bool ShowTashkeel, bool UseHinduNumbers), string> ArabTransCaches = [];

    /// <summary>Whether there is an Arabic letter in the text, in reading order or shaped.</summary>
    public static bool IsArabicString(string? text) =>
        text.AsSpan().ContainsAnyInRange('\u0600', '\u06FF') || text.AsSpan().ContainsAnyInRange('\uFB50', '\uFDFF') || text.AsSpan().ContainsAnyInRange('\uFE70', '\uFEFF');

    public static string Fix(string text) => Fix(text, SwapTagsByRegex, showTashkeel: false, useHinduNumbers: true);

    /// <summary>Left-to-right texts keep the order of their words; only runs of Arabic words are converted.</summary>
    public static string Fix(string text, bool rtl)
    {
        if (rtl)
        {
            return Fix(text);
        }

        StringBuilder result = new();
        StringBuilder run = new();
        foreach (string word in text.Split(' '))
        {
            if (word.Length == 0 || !char.IsAsciiLetterLower(char.ToLowerInvariant(word[word.Length / 2])))
            {
                run.Append(word).Append(' ');
                continue;
            }

            EndRun();
            result.Append(word).Append(' ');
        }

        EndRun();
        return result.ToString();

        void EndRun()
        {
            if (run.Length > 0)
            {
                result.Append(Fix(run.ToString()));
                run.Clear();
            }
        }
    }

    /// <param name="showTashkeel">Keep the vowel marks.</param>
    /// <param name="useHinduNumbers">Write digits the eastern way.</param>
    public static string Fix(string text, bool showTashkeel, bool useHinduNumbers) => Fix(text, static same => same, showTashkeel, useHinduNumbers);

    public static string FixImp(string text, bool showTashkeel, bool useHinduNumbers) => Arabic.ToDisplayOrder(text, showTashkeel, useHinduNumbers);

    /// <summary>Mirrors the order of the tags, so that they open and close in the right order once the line is turned round.</summary>
    public static string SwapTagsByRegex(string input)
    {
        MatchCollection tags = Regex().Matches(input);
        if (tags.Count == 0 || tags.Count % 2 != 0)
        {
            return input;
        }

        int next = tags.Count;
        return Regex().Replace(input, _ => tags[--next].Value);
    }

    public static void Clear() => ArabTransCaches.Clear();

    private static string Fix(string text, Func<string, string> prepare, bool showTashkeel, bool useHinduNumbers)
    {
        if (!ArabTransCaches.TryGetValue((text, showTashkeel, useHinduNumbers), out string? shaped))
        {
            shaped = FixImp(prepare(text), showTashkeel, useHinduNumbers);
            ArabTransCaches[(text, showTashkeel, useHinduNumbers)] = shaped;
        }

        return shaped;
    }

    [GeneratedRegex(@"<\/?([a-zA-Z0-9_]+)(\s*=\s*[^>]*)*>")]
    private static partial Regex Regex();
}
