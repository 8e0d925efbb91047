using System.Text;
using System.Text.RegularExpressions;

namespace Tovan.Engine;

/// <summary>How a line of the log is written out: time, level, text without markup, call stack below.</summary>
public static partial class LogText
{
    /// <summary>Removes colour, size and weight tags that game code puts into its texts; other angle brackets stay.</summary>
    public static string Plain(string text) => text.Contains('<') ? Tags().Replace(text, "") : text;

    public static string Line(LogLevel level, string text, string? stack)
    {
        StringBuilder line = new();
        line.Append($"{DateTime.Now:HH:mm:ss.fff} {Mark(level)} ").Append(Plain(text));
        if (stack is not null)
        {
            line.Append('\n').Append(stack);
        }

        return line.ToString();
    }

    private static string Mark(LogLevel level) => level switch
    {
        LogLevel.Info => "     ",
        LogLevel.Warning => "warn ",
        _ => "ERROR",
    };

    [GeneratedRegex(@"</?(color|size|b|i|u|material)(=[^>]*)?>", RegexOptions.IgnoreCase)]
    private static partial Regex Tags();
}
