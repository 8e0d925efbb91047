/*
 * Walks a text once, character by character, and collects the pieces between separators. The
 * static Split borrows the thread's tokenizer, loads it through Reset, runs the instance Split and
 * clears it again. All reading methods share the one position: ReadString hands over to the quote
 * and bracket readers, which move it on to their closing character. An unclosed quote or bracket
 * ends in a FormatException.
 */
using System.Collections;
using System.Text;

namespace Tovan.Core;

/// <summary>Splits a text at separators, but leaves quoted and bracketed parts whole.</summary>
public sealed class StringSpliter : IEnumerator<char>
{
    private static readonly char[] SEPARATOR = [','];

    /// <summary>
    /// An initialiser here would run for one thread only, so Spliter creates the instance on each
    /// thread's first access.
    /// </summary>
    [ThreadStatic] private static StringSpliter? spliter;

    private readonly List<string> items = [];
    private string? text;
    private char[]? separators;
    private int total;
    /// <summary>
    /// Stands before the first character; Current is valid only after a MoveNext that returned
    /// true.
    /// </summary>
    private int pos = -1;

    /// <summary>The calling thread's own tokenizer.</summary>
    public static StringSpliter Spliter => spliter ??= new StringSpliter();

    public char Current => text![pos];

    object IEnumerator.Current => Current;

    public static string[] Split(string? input, params char[]? characters) => Split(input, characters, StringSplitOptions.None);

    public static string[] Split(string? input, char[]? characters, StringSplitOptions options)
    {
        if (string.IsNullOrEmpty(input))
        {
            return [];
        }

        StringSpliter tokenizer = Spliter;
        try
        {
            tokenizer.Reset(input, characters);
            return tokenizer.Split(options);
        }
        finally
        {
            // The tokenizer outlives the call, so even after a FormatException it must let go of
            // the text and the pieces. The result is an array of its own and survives this.
            tokenizer.Clear();
        }
    }

    /// <summary>Without separators the comma counts.</summary>
    public void Reset(string? _text, char[]? _separators)
    {
        if (string.IsNullOrEmpty(_text))
        {
            throw new ArgumentException("Invalid argument", nameof(_text));
        }

        text = _text;
        separators = _separators is { Length: > 0 } ? _separators : SEPARATOR;
        total = _text.Length;
        Reset();
    }

    /// <summary>
    /// Needs a text set by Reset. With None, "a,,b" gives "a", "" and "b": the first comma ends the
    /// piece "a", and the second, met at the start of a piece, adds the empty one.
    /// </summary>
    public string[] Split(StringSplitOptions options)
    {
        bool keepsEmpty = options == StringSplitOptions.None;
        while (MoveNext())
        {
            if (!IsSeparator(Current))
            {
                items.Add(ReadString());
            }
            else if (keepsEmpty)
            {
                items.Add("");
            }
        }

        // A separator at the very end has an empty piece after it that the loop can't see: "a,"
        // gives "a" and "".
        if (keepsEmpty && IsSeparator(Current))
        {
            items.Add("");
        }

        return [.. items];
    }

    public void Clear()
    {
        text = null;
        separators = null;
        total = 0;
        Reset();
    }

    public bool IsEOF() => pos >= total;

    public bool MoveNext()
    {
        if (pos >= total - 1)
        {
            return false;
        }

        pos++;
        return true;
    }

    public void Reset()
    {
        pos = -1;
        items.Clear();
    }

    public void Dispose()
    {
        text = null;
        pos = -1;
    }

    private static char ClosingOf(char opening) => opening switch
    {
        '(' => ')',
        '[' => ']',
        '{' => '}',
        '<' => '>',
        _ => '\0',
    };

    private bool IsSeparator(char character) => Array.IndexOf(separators!, character) >= 0;

    /// <summary>One piece; it ends on the separator after it or on the last character.</summary>
    private string ReadString()
    {
        StringBuilder piece = new();
        do
        {
            char character = Current;
            // Quotes and brackets are tested before separators, which is what keeps a comma inside
            // them from ending the piece.
            if (character is '"' or '\'')
            {
                ReadQuotedString(piece, character, character);
            }
            else if (ClosingOf(character) is not '\0' and var closing)
            {
                ReadStructString(piece, character, closing);
            }
            else if (IsSeparator(character))
            {
                break;
            }
            else
            {
                piece.Append(character);
            }
        }
        while (MoveNext());

        // Escaped double quotes reach this point with their backslash, which is removed only here.
        return piece.Replace("&quot;", "\"").Replace("\\\"", "\"").ToString();
    }

    private void ReadQuotedString(StringBuilder piece, char start, char end)
    {
        Expect(start);
        while (true)
        {
            Advance(end);
            // The position is past the opening quote, so there is always a character before it. A
            // quote after a backslash does not close the part.
            if (text![pos - 1] != '\\' && Current == end)
            {
                return;
            }

            piece.Append(Current);
        }
    }

    /// <summary>
    /// Unlike quotes, brackets stay in the piece: "[a,(b,c)],d" gives "[a,(b,c)]" and "d". Quotes
    /// have no special meaning in here.
    /// </summary>
    private void ReadStructString(StringBuilder piece, char start, char end)
    {
        Expect(start);
        piece.Append(start);
        while (true)
        {
            Advance(end);
            if (ClosingOf(Current) is not '\0' and var closing)
            {
                // The inner call appends its own closing bracket and stops on it, so the loop must
                // move on before it looks for its own end.
                ReadStructString(piece, Current, closing);
                continue;
            }

            piece.Append(Current);
            if (Current == end)
            {
                return;
            }
        }
    }

    private void Expect(char start)
    {
        if (Current != start)
        {
            throw new FormatException($"Error parsing string , unexpected quote character {Current} in text {text}");
        }
    }

    private void Advance(char awaited)
    {
        if (!MoveNext())
        {
            throw new FormatException($"Not found the end character '{awaited}' in the text {text}.");
        }
    }
}
