namespace Tovan.Engine.Interface;

/// <summary>Keys as layouts write them and key caps show them.</summary>
internal static class KeyLabels
{
    private static readonly Dictionary<string, Key> s_short = new()
    {
        ["Esc"] = Key.Escape, ["Ctrl"] = Key.LeftControl, ["Alt"] = Key.LeftAlt, ["Shift"] = Key.LeftShift, ["Back"] = Key.Backspace, ["Del"] = Key.Delete,
        ["←"] = Key.Left, ["→"] = Key.Right, ["↑"] = Key.Up, ["↓"] = Key.Down, ["-"] = Key.Minus, ["+"] = Key.Equal,
        ["0"] = Key.Zero, ["1"] = Key.One, ["2"] = Key.Two, ["3"] = Key.Three, ["4"] = Key.Four,
        ["5"] = Key.Five, ["6"] = Key.Six, ["7"] = Key.Seven, ["8"] = Key.Eight, ["9"] = Key.Nine,
    };

    public static Key Parse(string label) =>
        s_short.TryGetValue(label, out Key key) || (!char.IsAsciiDigit(label[0]) && Enum.TryParse(label, out key)) ? key : throw new FormatException($"there is no key '{label}'");

    public static string LabelOf(Key key)
    {
        foreach ((string label, Key known) in s_short)
        {
            if (known == key)
            {
                return label;
            }
        }

        return key.ToString();
    }
}
