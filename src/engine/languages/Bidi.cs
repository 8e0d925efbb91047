namespace Tovan.Engine;

/// <summary>Orders lines that mix both directions, by the Unicode rules without explicit embeddings.</summary>
public static class Bidi
{
    private const string Brackets = "()[]{}<>«»‹›";

    public static BidiClass ClassOf(int code) => code switch
    {
        _ when Arabic.IsMark(code) => BidiClass.Mark,
        (>= '0' and <= '9') or (>= 0x6F0 and <= 0x6F9) => BidiClass.Number,
        (>= 0x660 and <= 0x669) or 0x66B or 0x66C => BidiClass.ArabicNumber,
        '+' or '-' or 0x2212 => BidiClass.NumberSign,
        '#' or '$' or '%' or 0xB0 or 0x20AC or 0xA3 or 0x66A => BidiClass.NumberUnit,
        ',' or '.' or ':' or '/' or 0xA0 or 0x60C => BidiClass.NumberSeparator,
        ' ' or '\t' or (>= 0x2000 and <= 0x200A) => BidiClass.Space,
        >= 0x590 and <= 0x5FF => BidiClass.Right,
        (>= 0x600 and <= 0x8FF) or (>= 0xFB50 and <= 0xFDFF) or (>= 0xFE70 and <= 0xFEFF) => BidiClass.ArabicLetter,
        < 0x80 => code >= 0 && char.IsAsciiLetter((char)code) ? BidiClass.Left : BidiClass.Neutral,
        (>= 0x2010 and <= 0x2BFF) or (>= 0x3000 and <= 0x3004) or (>= 0x3008 and <= 0x3020) or 0xAB or 0xBB or 0xD7 or 0xB7 => BidiClass.Neutral,
        _ => BidiClass.Left,
    };

    /// <summary>Overwrites <paramref name="classes"/>; odd levels run from right to left.</summary>
    public static void Resolve(Span<BidiClass> classes, Span<byte> levels, byte baseLevel)
    {
        BidiClass around = baseLevel == 1 ? BidiClass.Right : BidiClass.Left;
        int trailing = classes.Length;
        while (trailing > 0 && classes[trailing - 1] == BidiClass.Space)
        {
            trailing--;
        }

        ResolveNumbers(classes, around);
        ResolveNeutrals(classes, around);
        for (int i = 0; i < classes.Length; i++)
        {
            levels[i] = i >= trailing ? baseLevel : (byte)(classes[i] switch
            {
                BidiClass.Left => baseLevel == 1 ? 2 : 0,
                BidiClass.Right => 1,
                _ => 2,
            });
        }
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
        int at = code is > 0 and < 0x2100 ? Brackets.IndexOf((char)code) : -1;
        return at < 0 ? code : Brackets[at ^ 1];
    }

    private static void ResolveNumbers(Span<BidiClass> classes, BidiClass around)
    {
        BidiClass strong = around;
        for (int i = 0; i < classes.Length; i++)
        {
            if (classes[i] == BidiClass.Mark)
            {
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

            bool besideNumber = (i > 0 && classes[i - 1] == BidiClass.Number) || (end < classes.Length && classes[end] == BidiClass.Number);
            classes[i..end].Fill(besideNumber ? BidiClass.Number : BidiClass.Neutral);
            i = end - 1;
        }
    }

    private static void ResolveNeutrals(Span<BidiClass> classes, BidiClass around)
    {
        BidiClass strong = around;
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
            classes[i..end].Fill(before == after ? before : around);
            i = end - 1;
        }
    }

    private static bool IsNeutral(BidiClass value) => value is BidiClass.Space or BidiClass.Neutral or BidiClass.NumberSign or BidiClass.NumberSeparator;
}
