using System.Net;
using System.Text;

namespace Tovan.Engine.Interface;

/// <summary>Takes the words out of a web page.</summary>
public static class PageText
{
    /// <summary>Longer ones are cut: the browser shows the rest.</summary>
    private const int LongestText = 30_000;

    private static readonly HashSet<string> s_unseen = new(["head", "script", "style", "noscript", "template", "svg"], StringComparer.OrdinalIgnoreCase);

    private static readonly HashSet<string> s_inLine = new(["a", "abbr", "b", "code", "em", "font", "i", "img", "label", "small", "span", "strong", "sub", "sup", "u", "wbr"], StringComparer.OrdinalIgnoreCase);

    public static string Read(string page)
    {
        if (!page.Contains("</", StringComparison.Ordinal))
        {
            return Cut(page.Trim());
        }

        StringBuilder text = new();
        for (int at = 0; at < page.Length && text.Length < LongestText;)
        {
            if (page[at] != '<')
            {
                AddLetter(text, page[at++]);
            }
            else if (page.AsSpan(at).StartsWith("<!--"))
            {
                at = After(page, "-->", at);
            }
            else
            {
                int end = After(page, ">", at);
                string name = NameOf(page.AsSpan(at, end - at));
                at = s_unseen.Contains(name) ? After(page, ">", After(page, "</" + name, end)) : end;
                if (!s_inLine.Contains(name.TrimStart('/')))
                {
                    EndLine(text);
                }
            }
        }

        return Cut(WebUtility.HtmlDecode(text.ToString()).Trim());
    }

    private static int After(string page, string mark, int from)
    {
        int at = page.IndexOf(mark, from, StringComparison.OrdinalIgnoreCase);
        return at < 0 ? page.Length : at + mark.Length;
    }

    /// <summary>"p" of an opening, "/p" of a closing tag.</summary>
    private static string NameOf(ReadOnlySpan<char> tag)
    {
        int end = 1;
        while (end < tag.Length && (char.IsAsciiLetterOrDigit(tag[end]) || (end == 1 && tag[end] == '/')))
        {
            end++;
        }

        return tag[1..end].ToString();
    }

    /// <summary>Line breaks and repeated blanks of the source mean one blank.</summary>
    private static void AddLetter(StringBuilder text, char letter)
    {
        if (!char.IsWhiteSpace(letter))
        {
            text.Append(letter);
        }
        else if (text.Length > 0 && text[^1] is not (' ' or '\n'))
        {
            text.Append(' ');
        }
    }

    /// <summary>One empty line at most, however many elements end here.</summary>
    private static void EndLine(StringBuilder text)
    {
        if (text.Length > 0 && text[^1] == ' ')
        {
            text.Length--;
        }

        bool isEmptyLine = text.Length > 1 && text[^1] == '\n' && text[^2] == '\n';
        if (text.Length > 0 && !isEmptyLine)
        {
            text.Append('\n');
        }
    }

    private static string Cut(string text) => text.Length <= LongestText ? text : text[..LongestText] + "…";
}
