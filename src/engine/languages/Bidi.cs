/*
 * Works out in which order the characters of a mixed line are drawn. ClassOf gives each character
 * a class, Resolve turns the classes into levels, and Order turns the levels into positions;
 * Mirror then swaps brackets, which Arabic does for odd levels. Resolve works in place on the
 * caller's classes, and each step relies on what the one before left there: inserted words first,
 * then numbers, brackets and the remaining neutrals. IsRightToLeft needs the classes as ClassOf
 * gave them, so it must run before Resolve.
 */
namespace Tovan.Engine;

/// <summary>Orders lines that mix both directions, by the Unicode rules; of the signs that steer them, only those round inserted words count.</summary>
public static class Bidi
{
    /// <summary>Invisible: what follows, up to <see cref="IsolateEnd"/>, has a direction of its own.</summary>
    public const char IsolateStart = '\u2068';

    public const char IsolateEnd = '\u2069';

    /// <summary>Deeper ones count as plain signs: a hostile text costs no time.</summary>
    private const int DeepestIsolate = 6;

    /// <summary>Of one line; what stands in later ones counts as plain signs.</summary>
    private const int MostPairs = 64;

    /// <summary>
    /// Partners stand side by side, the first at an even index, so that Mirror finds the other by
    /// flipping the lowest bit: '«' at 8 gives '»' at 9.
    /// </summary>
    private const string Brackets = "()[]{}<>«»‹›";

    /// <summary>
    /// The order of the arms matters. Marks, digits and signs such as 0x60C lie inside the Arabic
    /// range further down, and the isolate signs and 0x2212 inside the wide neutral one, so they
    /// must be matched first. Negative codes, which Arabic uses for tags, come out as Neutral.
    /// </summary>
    public static BidiClass ClassOf(int code) => code switch
    {
        _ when Arabic.IsMark(code) => BidiClass.Mark,
        (>= '0' and <= '9') or (>= 0x6F0 and <= 0x6F9) => BidiClass.Number,
        (>= 0x660 and <= 0x669) or 0x66B or 0x66C => BidiClass.ArabicNumber,
        '+' or '-' or 0x2212 => BidiClass.NumberSign,
        '#' or '$' or '%' or 0xB0 or 0x20AC or 0xA3 or 0x66A => BidiClass.NumberUnit,
        ',' or '.' or ':' or '/' or 0xA0 or 0x60C => BidiClass.NumberSeparator,
        IsolateStart => BidiClass.Isolate,
        IsolateEnd => BidiClass.IsolateEnd,
        '(' or '[' or '{' => BidiClass.Opening,
        ')' or ']' or '}' => BidiClass.Closing,
        ' ' or '\t' or (>= 0x2000 and <= 0x200A) => BidiClass.Space,
        >= 0x590 and <= 0x5FF => BidiClass.Right,
        (>= 0x600 and <= 0x8FF) or (>= 0xFB50 and <= 0xFDFF) or (>= 0xFE70 and <= 0xFEFF) => BidiClass.ArabicLetter,
        < 0x80 => code >= 0 && char.IsAsciiLetter((char)code) ? BidiClass.Left : BidiClass.Neutral,
        (>= 0x2010 and <= 0x2BFF) or (>= 0x3000 and <= 0x3004) or (>= 0x3008 and <= 0x3020) or 0xAB or 0xBB or 0xD7 or 0xB7 => BidiClass.Neutral,

        // Small pictures: the game's own, and those of players.
        0xFFFC or (>= 0x1F000 and < 0x20000) => BidiClass.Neutral,
        _ => BidiClass.Left,
    };

    /// <summary>A line runs as its first letter does, not counting inserted words. Where there is nothing else but those, it runs as the player's language does; numbers alone run from left to right.</summary>
    public static bool IsRightToLeft(ReadOnlySpan<BidiClass> classes)
    {
        bool hasWords = false;
        for (int i = 0; i < classes.Length; i++)
        {
            switch (classes[i])
            {
                case BidiClass.Left:
                    return false;
                case BidiClass.Right or BidiClass.ArabicLetter:
                    return true;
                case BidiClass.Isolate:
                    // Goes to the closing sign, which the loop then steps over; without one this
                    // is the length, which ends the loop.
                    i = EndOfIsolate(classes, i);
                    hasWords = true;
                    break;
            }
        }

        return hasWords && Localisation.IsRightToLeft;
    }

    /// <summary>Overwrites both; odd levels run from right to left.</summary>
    public static void Resolve(Span<BidiClass> classes, Span<byte> levels, byte baseLevel)
    {
        // Below, 0 means "no level yet", so a value left over from an earlier line would be kept
        // as if it were final.
        levels.Clear();
        Resolve(classes, levels, baseLevel, depth: 0);
    }

    /// <summary>The positions of a line's characters from left to right.</summary>
    public static void Order(ReadOnlySpan<byte> levels, Span<int> order)
    {
        int highest = 0;
        for (int i = 0; i < levels.Length; i++)
        {
            order[i] = i;
            highest = Math.Max(highest, levels[i]);
        }

        // From the highest level down, each run at or above the level is turned round. Levels 1 2
        // 2 1 start as 0 1 2 3; level 2 gives 0 2 1 3 and level 1 gives 3 1 2 0, so the middle
        // pair, turned twice, still reads forwards.
        for (int level = highest; level >= 1; level--)
        {
            for (int i = 0; i < levels.Length; i++)
            {
                if (levels[i] < level)
                {
                    continue;
                }

                int end = i;
                while (end < levels.Length && levels[end] >= level)
                {
                    end++;
                }

                order[i..end].Reverse();
                i = end;
            }
        }
    }

    public static int Mirror(int code)
    {
        // The range check comes before the cast, which would otherwise cut 0x10028 down to '('.
        // Negative codes for tags and the 0 of a merged letter pass through unchanged.
        int at = code is > 0 and < 0x2100 ? Brackets.IndexOf((char)code) : -1;
        return at < 0 ? code : Brackets[at ^ 1];
    }

    private static void Resolve(Span<BidiClass> classes, Span<byte> levels, int baseLevel, int depth)
    {
        ResolveIsolates(classes, levels, baseLevel, depth);
        bool isRight = (baseLevel & 1) == 1;
        BidiClass around = isRight ? BidiClass.Right : BidiClass.Left;
        // Counted while spaces still have their own class, which ResolveNeutrals overwrites.
        // Spaces at the end take the line's own level.
        int trailing = classes.Length;
        while (trailing > 0 && classes[trailing - 1] == BidiClass.Space)
        {
            trailing--;
        }

        ResolveNumbers(classes, around);
        ResolveBrackets(classes, around);
        ResolveNeutrals(classes, around);
        for (int i = 0; i < classes.Length; i++)
        {
            // Inserted words have theirs already.
            if (levels[i] == 0)
            {
                // Only Left, Right and the two number classes are left here. On an even base Left
                // adds 0, Right 1 and numbers 2; on an odd base Right adds 0 and the others 1.
                int above = i >= trailing || classes[i] == around ? 0 : isRight || classes[i] == BidiClass.Right ? 1 : 2;
                levels[i] = (byte)(baseLevel + above);
            }
        }
    }

    /// <summary>Orders inserted words for themselves. To the words around them they are one sign without a direction.</summary>
    private static void ResolveIsolates(Span<BidiClass> classes, Span<byte> levels, int baseLevel, int depth)
    {
        for (int i = 0; i < classes.Length; i++)
        {
            // Closing signs that have a partner are jumped over below, so one met here has no
            // start to belong to, or its start was too deep.
            if (classes[i] == BidiClass.IsolateEnd || (classes[i] == BidiClass.Isolate && depth == DeepestIsolate))
            {
                classes[i] = BidiClass.Neutral;
            }
            else if (classes[i] == BidiClass.Isolate)
            {
                int end = EndOfIsolate(classes, i);
                Span<BidiClass> inner = classes[(i + 1)..end];
                // The next higher level of the right parity: from base 1, words take 3 if
                // right-to-left and 2 if not; from base 0, they take 1 or 2. It is never 0, so the
                // outer pass leaves these levels alone.
                int nextOdd = (baseLevel + 1) | 1;
                Resolve(inner, levels[(i + 1)..end], IsRightToLeft(inner) ? nextOdd : (baseLevel + 2) & ~1, depth + 1);
                // Only after the inner call, since inner is a view on these same classes. The two
                // signs keep level 0 and get theirs from the outer line.
                classes[i..Math.Min(end + 1, classes.Length)].Fill(BidiClass.Neutral);
                i = end;
            }
        }
    }

    /// <summary>Its closing sign, or the end of the line where that is missing.</summary>
    private static int EndOfIsolate(ReadOnlySpan<BidiClass> classes, int start)
    {
        // The class at start must be Isolate, which raises the count to 1; nested pairs raise and
        // lower it before it returns to 0.
        int open = 0;
        for (int i = start; i < classes.Length; i++)
        {
            open += classes[i] switch { BidiClass.Isolate => 1, BidiClass.IsolateEnd => -1, _ => 0 };
            if (open == 0)
            {
                return i;
            }
        }

        return classes.Length;
    }

    private static void ResolveNumbers(Span<BidiClass> classes, BidiClass around)
    {
        BidiClass strong = around;
        for (int i = 0; i < classes.Length; i++)
        {
            if (classes[i] == BidiClass.Mark)
            {
                // The previous class is already settled, so several marks in a row all take that
                // of their letter.
                classes[i] = i > 0 ? classes[i - 1] : around;
            }

            if (classes[i] is BidiClass.Left or BidiClass.Right or BidiClass.ArabicLetter)
            {
                strong = classes[i];
            }
            else if (classes[i] == BidiClass.Number && strong == BidiClass.ArabicLetter)
            {
                classes[i] = BidiClass.ArabicNumber;
            }
        }

        for (int i = 0; i < classes.Length; i++)
        {
            // Joins a single sign between two numbers of one kind, so "1,234" is one number, while
            // "1,,2" stays apart. A plus or minus joins only Number: after an Arabic letter "3/4"
            // keeps its order, but "3-4" gets levels 2 1 2 and is drawn as "4-3".
            bool isBetween = i > 0 && i < classes.Length - 1 && classes[i - 1] == classes[i + 1];
            classes[i] = classes[i] switch
            {
                BidiClass.ArabicLetter => BidiClass.Right,
                BidiClass.NumberSign when isBetween && classes[i - 1] == BidiClass.Number => BidiClass.Number,
                BidiClass.NumberSeparator when isBetween && classes[i - 1] is BidiClass.Number or BidiClass.ArabicNumber => classes[i - 1],
                _ => classes[i],
            };
        }

        for (int i = 0; i < classes.Length; i++)
        {
            if (classes[i] != BidiClass.NumberUnit)
            {
                continue;
            }

            int end = i;
            while (end < classes.Length && classes[end] == BidiClass.NumberUnit)
            {
                end++;
            }

            // Makes "50%" or "$50" one number. Beside an ArabicNumber the signs become neutral
            // instead, so no NumberUnit is left for later steps.
            bool besideNumber = (i > 0 && classes[i - 1] == BidiClass.Number) || (end < classes.Length && classes[end] == BidiClass.Number);
            classes[i..end].Fill(besideNumber ? BidiClass.Number : BidiClass.Neutral);
            i = end - 1;
        }

        // Starts again from the line's direction, as the first pass left its last letter here.
        // This pass comes last because those above look for Number. It keeps "Level 12" together
        // in a right-to-left line: were 12 still a Number, the space would take the line's
        // direction and 12 would be drawn first.
        strong = around;
        for (int i = 0; i < classes.Length; i++)
        {
            if (classes[i] is BidiClass.Left or BidiClass.Right)
            {
                strong = classes[i];
            }
            else if (classes[i] == BidiClass.Number && strong == BidiClass.Left)
            {
                classes[i] = BidiClass.Left;
            }
        }
    }

    /// <summary>Both of a pair run as the line does if anything between them does; else as what is between them, where the words before do so too.</summary>
    private static void ResolveBrackets(Span<BidiClass> classes, BidiClass around)
    {
        BidiClass before = around;
        int pairs = 0;
        for (int i = 0; i < classes.Length && pairs < MostPairs; i++)
        {
            if (classes[i] == BidiClass.Opening)
            {
                // Counted before a partner is looked for, as openings without one also cost a scan
                // to the end.
                pairs++;
                int end = Partner(classes, i);
                if (end >= 0 && DirectionWithin(classes[(i + 1)..end], around) is { } within)
                {
                    // In a right-to-left line the brackets of "abc (def)" become Left and stay
                    // with the words; after an Arabic word, those of "(def)" become Right. Pairs
                    // without any direction inside are left to ResolveNeutrals.
                    classes[i] = classes[end] = within == before ? within : around;
                }
            }

            // Takes in brackets just settled as well, so an inner pair sees the direction of the
            // outer one before it.
            before = DirectionOf(classes[i]) ?? before;
        }
    }

    private static int Partner(ReadOnlySpan<BidiClass> classes, int opening)
    {
        int open = 0;
        for (int i = opening; i < classes.Length; i++)
        {
            open += classes[i] switch { BidiClass.Opening => 1, BidiClass.Closing => -1, _ => 0 };
            if (open == 0)
            {
                return i;
            }
        }

        return -1;
    }

    /// <summary>
    /// The line's own direction wins wherever it stands. Otherwise the result is the opposite one,
    /// or null if nothing inside has a direction.
    /// </summary>
    private static BidiClass? DirectionWithin(ReadOnlySpan<BidiClass> classes, BidiClass around)
    {
        BidiClass? other = null;
        foreach (BidiClass value in classes)
        {
            BidiClass? direction = DirectionOf(value);
            if (direction == around)
            {
                return around;
            }

            other ??= direction;
        }

        return other;
    }

    /// <summary>Numbers count as right-to-left neighbours here.</summary>
    private static BidiClass? DirectionOf(BidiClass value) => value switch
    {
        BidiClass.Left => BidiClass.Left,
        BidiClass.Right or BidiClass.Number or BidiClass.ArabicNumber => BidiClass.Right,
        _ => null,
    };

    private static void ResolveNeutrals(Span<BidiClass> classes, BidiClass around)
    {
        for (int i = 0; i < classes.Length; i++)
        {
            if (!IsNeutral(classes[i]))
            {
                continue;
            }

            int end = i;
            while (end < classes.Length && IsNeutral(classes[end]))
            {
                end++;
            }

            // Numbers count as right-to-left neighbours here.
            BidiClass before = i == 0 ? around : classes[i - 1] == BidiClass.Left ? BidiClass.Left : BidiClass.Right;
            BidiClass after = end == classes.Length ? around : classes[end] == BidiClass.Left ? BidiClass.Left : BidiClass.Right;
            // A run between two equal sides joins them; between unequal ones it takes the line's
            // direction. The ends of the line count as that direction too.
            classes[i..end].Fill(before == after ? before : around);
            i = end - 1;
        }
    }

    /// <summary>
    /// NumberUnit, Mark and the isolate signs are not listed because earlier steps have replaced
    /// them by now. This therefore holds only after ResolveIsolates and ResolveNumbers.
    /// </summary>
    private static bool IsNeutral(BidiClass value) => value is BidiClass.Space or BidiClass.Neutral or BidiClass.Opening or BidiClass.Closing or BidiClass.NumberSign or BidiClass.NumberSeparator;
}
