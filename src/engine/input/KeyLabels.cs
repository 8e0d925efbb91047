namespace Tovan.Engine;

/// <summary>Keys as layouts write them, and as the player finds them on his own keyboard or gamepad.</summary>
public static class KeyLabels
{
    private static readonly Dictionary<string, Key> s_short = new()
    {
        ["Esc"] = Key.Escape, ["Ctrl"] = Key.LeftControl, ["Alt"] = Key.LeftAlt, ["Shift"] = Key.LeftShift, ["Back"] = Key.Backspace, ["Del"] = Key.Delete,
        ["‹"] = Key.Left, ["›"] = Key.Right, ["ʌ"] = Key.Up, ["v"] = Key.Down, ["-"] = Key.Minus, ["+"] = Key.Equal, ["PgUp"] = Key.PageUp, ["PgDn"] = Key.PageDown,
        ["0"] = Key.Zero, ["1"] = Key.One, ["2"] = Key.Two, ["3"] = Key.Three, ["4"] = Key.Four,
        ["5"] = Key.Five, ["6"] = Key.Six, ["7"] = Key.Seven, ["8"] = Key.Eight, ["9"] = Key.Nine,
    };

    private static readonly Dictionary<Key, string> s_labels = MakeLabels();

    public static Key Parse(string label) =>
        s_short.TryGetValue(label, out Key key) || (!char.IsAsciiDigit(label[0]) && Enum.TryParse(label, out key)) ? key : throw new FormatException($"there is no key '{label}'");

    public static string LabelOf(List<Key> keys) => Shown(keys) is var key and not Key.None ? LabelOf(key) : "";

    /// <summary>Of several keys that do the same, the one to show: on what the player has in his hands. None if that has none: a letter of the keyboard would pass for a button of the gamepad.</summary>
    public static Key Shown(List<Key> keys)
    {
        foreach (Key key in keys)
        {
            if (key >= Key.PadUp == Input.IsGamepadLast)
            {
                return key;
            }
        }

        return Key.None;
    }

    /// <summary>Where the player finds a letter on his own keyboard.</summary>
    public static Key KeyWith(string letter) => KeyboardLayout.KeyWith(letter) ?? Parse(letter);

    public static string LabelOf(Key key) =>
        KeyboardLayout.LetterOf(key) ?? (key == Key.Space ? Localisation.Translate("Key.Space") : null) ?? s_labels.GetValueOrDefault(key) ?? key.ToString();

    private static Dictionary<Key, string> MakeLabels()
    {
        Dictionary<Key, string> labels = new()
        {
            [Key.PadSouth] = "A", [Key.PadEast] = "B", [Key.PadWest] = "X", [Key.PadNorth] = "Y",
            [Key.PadUp] = "<sprite=pad-up>", [Key.PadDown] = "<sprite=pad-down>", [Key.PadLeft] = "<sprite=pad-left>", [Key.PadRight] = "<sprite=pad-right>",
            [Key.PadLeftShoulder] = "LB", [Key.PadRightShoulder] = "RB", [Key.PadLeftTrigger] = "LT", [Key.PadRightTrigger] = "RT",
            [Key.PadLeftStick] = "L3", [Key.PadRightStick] = "R3", [Key.PadStickLeft] = "LS", [Key.PadStickRight] = "LS",
            [Key.PadSelect] = "Select", [Key.PadStart] = "Start",
        };
        foreach ((string label, Key key) in s_short)
        {
            labels[key] = label;
        }

        // One shifts up, the other down.
        labels[Key.LeftShift] = "L Shift";
        labels[Key.RightShift] = "R Shift";
        return labels;
    }
}
