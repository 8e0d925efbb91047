using System.Buffers;
using System.Text;

namespace Tovan.Engine;

/// <summary>Arabic letters take the form their neighbours ask for, and lines with them run from right to left.</summary>
public static class Arabic
{
    // Letter to its isolated form and how many forms follow it there: isolated, final, initial, medial.
    private static readonly Dictionary<int, (int First, int Count)> s_forms = MakeForms();

    // Without the stretching line and what has no forms: text in display order may still hold those.
    private static readonly SearchValues<char> s_unshaped =
        SearchValues.Create([.. s_forms.Keys.Select(static c => (char)c), .. Enumerable.Range(0x5D0, 27).Select(static c => (char)c)]);

    /// <summary>True for text in reading order that still needs shaping. Text already put into display order holds presentation forms only.</summary>
    public static bool NeedsShaping(ReadOnlySpan<char> text) => text.ContainsAny(s_unshaped);

    /// <summary>Whether there is an Arabic letter, in reading order or shaped.</summary>
    public static bool HasLetters(ReadOnlySpan<char> text) =>
        text.ContainsAnyInRange('\u0620', '\u064A') || text.ContainsAnyInRange('\u066E', '\u06D3') || text.ContainsAnyInRange('\uFB50', '\uFDFF') || text.ContainsAnyInRange('\uFE70', '\uFEFC');

    /// <summary>True for text that somebody has already turned for a left-to-right renderer.</summary>
    public static bool IsInDisplayOrder(ReadOnlySpan<char> text) => !NeedsShaping(text) && (text.ContainsAnyInRange('\uFB50', '\uFDFF') || text.ContainsAnyInRange('\uFE70', '\uFEFC'));

    /// <summary>Turns one text in reading order into display order for a left-to-right renderer, each line on its own. Tags and place-holders such as <c>{0}</c> stay whole.</summary>
    /// <param name="keepsMarks">Keep the vowel marks.</param>
    /// <param name="easternDigits">Write 0-9 as Eastern Arabic digits, outside tags and place-holders.</param>
    public static string ToDisplayOrder(string text, bool keepsMarks = false, bool easternDigits = true)
    {
        if (text.Length == 0)
        {
            return text;
        }

        StringBuilder result = new(text.Length);
        foreach (Range range in text.AsSpan().Split('\n'))
        {
            if (range.Start.Value > 0)
            {
                result.Append('\n');
            }

            AppendLine(text, range.Start.Value, range.End.Value, keepsMarks, easternDigits, result);
        }

        return result.ToString();
    }

    public static bool IsMark(int c) => c is (>= 0x64B and <= 0x65F) or 0x670 or (>= 0x610 and <= 0x61A) or (>= 0x6D6 and <= 0x6DC) or (>= 0x6DF and <= 0x6E4) or 0x6E7 or 0x6E8 or (>= 0x6EA and <= 0x6ED);

    /// <summary>Chooses the forms. A lam and the alef after it become one letter; the alef's place then holds 0.</summary>
    /// <param name="codes">Negative codes stand for tags, which letters join across.</param>
    public static void Shape(ReadOnlySpan<int> codes, Span<int> shaped)
    {
        const int lam = 0x644;
        const int alefMaksura = 0x649;
        codes.CopyTo(shaped);
        int previous = 0;
        for (int i = 0; i < codes.Length; i++)
        {
            int code = codes[i];
            if (IsTransparent(code))
            {
                continue;
            }

            int before = previous;
            previous = code;
            if (shaped[i] == 0 || !s_forms.TryGetValue(code, out (int First, int Count) forms))
            {
                continue;
            }

            int next = i + 1;
            while (next < codes.Length && IsTransparent(codes[next]))
            {
                next++;
            }

            int after = next < codes.Length ? codes[next] : 0;
            bool joinsBack = forms.Count >= 2 && JoinsToNext(before);
            int ligature = code != lam ? 0 : after switch { 0x622 => 0xFEF5, 0x623 => 0xFEF7, 0x625 => 0xFEF9, 0x627 => 0xFEFB, _ => 0 };
            if (ligature != 0)
            {
                shaped[i] = ligature + (joinsBack ? 1 : 0);
                shaped[next] = 0;
                continue;
            }

            bool joinsOn = (forms.Count == 4 || code == alefMaksura) && JoinsToPrevious(after);
            shaped[i] = code == alefMaksura && joinsOn
                ? (joinsBack ? 0xFBE9 : 0xFBE8)
                : forms.First + (joinsBack ? (joinsOn ? 3 : 1) : joinsOn ? 2 : 0);
        }
    }

    private static bool IsTransparent(int code) => code < 0 || IsMark(code);

    private static bool JoinsToNext(int code) => code is 0x640 or 0x649 or 0x200D || (s_forms.TryGetValue(code, out (int First, int Count) forms) && forms.Count == 4);

    private static bool JoinsToPrevious(int code) => code is 0x640 or 0x200D || (s_forms.TryGetValue(code, out (int First, int Count) forms) && forms.Count >= 2);

    private static void AppendLine(string text, int start, int end, bool keepsMarks, bool easternDigits, StringBuilder into)
    {
        int length = end - start;
        int[] codes = new int[length];
        BidiClass[] classes = new BidiClass[length];
        List<string> atoms = [];
        int count = 0;
        for (int i = start; i < end;)
        {
            int atom = AtomLength(text, i, end);
            if (atom > 0)
            {
                atoms.Add(text.Substring(i, atom));
                codes[count] = -atoms.Count;

                // A place-holder mostly becomes a number: as one it keeps "{0}/{1}" in order.
                classes[count++] = text[i] == '{' ? BidiClass.Number : BidiClass.Neutral;
                i += atom;
                continue;
            }

            int code = CodePoint.Read(text, ref i);
            if (!keepsMarks && IsMark(code))
            {
                continue;
            }

            code += easternDigits && code is >= '0' and <= '9' ? 0x660 - '0' : 0;
            codes[count] = code;
            classes[count++] = Bidi.ClassOf(code);
        }

        int[] shaped = new int[count];
        Shape(codes.AsSpan(0, count), shaped);
        byte[] levels = new byte[count];
        Bidi.Resolve(classes.AsSpan(0, count), levels, baseLevel: 1);
        int[] order = new int[count];
        Bidi.Order(levels, order);
        foreach (int i in order)
        {
            int code = (levels[i] & 1) == 1 ? Bidi.Mirror(shaped[i]) : shaped[i];
            if (code < 0)
            {
                into.Append(atoms[-code - 1]);
            }
            else if (code > 0)
            {
                into.Append(new Rune(code).ToString());
            }
        }
    }

    /// <summary>The length of a tag or place-holder that starts here; 0 when none does.</summary>
    private static int AtomLength(string text, int at, int end)
    {
        const int longestAtom = 128;
        char first = text[at];
        if (first is not ('<' or '{') || at + 1 >= end)
        {
            return 0;
        }

        char next = text[at + 1];
        if (first == '<' ? !(char.IsAsciiLetter(next) || next is '/' or '#') : !char.IsAsciiDigit(next))
        {
            return 0;
        }

        int close = text.IndexOf(first == '<' ? '>' : '}', at, Math.Min(end - at, longestAtom));
        return close < 0 ? 0 : close - at + 1;
    }

    private static Dictionary<int, (int First, int Count)> MakeForms()
    {
        Dictionary<int, (int First, int Count)> forms = [];
        ReadOnlySpan<int> twoForms = [0x622, 0x623, 0x624, 0x625, 0x627, 0x629, 0x62F, 0x630, 0x631, 0x632, 0x648, 0x649];
        int first = 0xFE80;
        for (int letter = 0x621; letter <= 0x64A; letter++)
        {
            // Between the two runs of letters stands the stretching line, which only joins.
            if (letter is > 0x63A and < 0x641)
            {
                continue;
            }

            int count = letter == 0x621 ? 1 : twoForms.Contains(letter) ? 2 : 4;
            forms[letter] = (first, count);
            first += count;
        }

        // Letters of Persian, Urdu and Kurdish names.
        ReadOnlySpan<(int Letter, int First, int Count)> more =
        [
            (0x671, 0xFB50, 2), (0x67E, 0xFB56, 4), (0x679, 0xFB66, 4), (0x686, 0xFB7A, 4), (0x688, 0xFB88, 2),
            (0x698, 0xFB8A, 2), (0x691, 0xFB8C, 2), (0x6A9, 0xFB8E, 4), (0x6AF, 0xFB92, 4), (0x6BA, 0xFB9E, 2),
            (0x6C1, 0xFBA6, 4), (0x6BE, 0xFBAA, 4), (0x6D2, 0xFBAE, 2), (0x6D3, 0xFBB0, 2), (0x6CC, 0xFBFC, 4),
        ];
        foreach ((int letter, int start, int count) in more)
        {
            forms[letter] = (start, count);
        }

        return forms;
    }
}
