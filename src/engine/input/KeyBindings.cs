using System.Text;

namespace Tovan.Engine;

/// <summary>The one table of what keys and gamepad buttons mean. The car, the buttons of the screens, the lessons, all texts and the page of settings go by it.</summary>
/// <remarks>Keys are places on the keyboard; what the player reads is what his own keyboard has printed there (<see cref="KeyLabels"/>). Which of several buttons gets a press is a matter of what lies in front.</remarks>
public static class KeyBindings
{
    private const string Tag = "<key=";

    private static readonly Dictionary<string, List<Key>> s_all = new()
    {
        // Driving. The car listens only as long as no button and no sheet before the road wants the key.
        ["Accelerate"] = [Key.W, Key.Up, Key.PadRightTrigger],
        ["BrakeReverse"] = [Key.S, Key.Down, Key.PadLeftTrigger],
        ["SteerLeft"] = [Key.A, Key.Left, Key.PadStickLeft],
        ["SteerRight"] = [Key.D, Key.Right, Key.PadStickRight],
        ["HandBrake"] = [Key.Space, Key.PadSouth],

        ["Boost"] = [Key.Z, Key.PadEast],

        // Shift is the desktop's as well: five times, and it asks a question. So each has a key beside it, which is the one to show.
        ["NextGear"] = [Key.PageUp, Key.LeftShift, Key.PadRightShoulder],
        ["PrevGear"] = [Key.PageDown, Key.RightShift, Key.PadLeftShoulder],
        ["ChangeView"] = [Key.C, Key.PadRightStick],
        ["SwitchLights"] = [Key.L, Key.PadLeftStick],
        ["SwitchLeftTurnLights"] = [Key.Q, Key.PadLeft],
        ["SwitchRightTurnLights"] = [Key.E, Key.PadRight],
        ["SwitchAlarm"] = [Key.X, Key.PadDown],

        // What the display offers on the road.
        ["PutBack"] = [Key.R, Key.PadSelect],
        ["Duel"] = [Key.F, Key.PadWest],
        ["Take"] = [Key.G, Key.PadNorth],
        ["Shop"] = [Key.B, Key.PadDown],
        ["Map"] = [Key.M, Key.PadUp],
        ["Menu"] = [Key.Escape, Key.PadStart],
        ["Talk"] = [Key.T],
        ["Repair"] = [Key.P, Key.PadDown],
        ["OtherCar"] = [Key.N, Key.PadLeftShoulder],
        ["HideDisplay"] = [Key.H],

        // Who follows has no pedals, so that theirs are free. Who leads drives.
        ["LeaveConvoy"] = [Key.J, Key.PadEast],
        ["TakeLead"] = [Key.K, Key.PadSouth],
        ["EndLead"] = [Key.J, Key.PadRightShoulder],

        // Questions on the road: no key that drives answers them by mistake.
        ["Accept"] = [Key.Enter, Key.PadRight],
        ["Decline"] = [Key.X, Key.PadLeft],

        // One of several, where nobody drives.
        ["Choice1"] = [Key.One, Key.PadLeft],
        ["Choice2"] = [Key.Two, Key.PadUp],
        ["Choice3"] = [Key.Three, Key.PadRight],
        ["Choice4"] = [Key.Four, Key.PadDown],
        ["Choice5"] = [Key.Five, Key.PadLeftShoulder],
        ["Choice6"] = [Key.Six, Key.PadRightShoulder],

        // One of the cars that a duel has won, or none. The driver drives on: map and shop keep their buttons.
        ["Prize1"] = [Key.One, Key.PadLeft],
        ["Prize2"] = [Key.Two, Key.PadNorth],
        ["Prize3"] = [Key.Three, Key.PadRight],
        ["Prize4"] = [Key.Four, Key.PadRightShoulder],
        ["NoPrize"] = [Key.X, Key.PadLeftShoulder],

        // Sheets.
        ["GoOn"] = [Key.Space, Key.Enter, Key.PadSouth],
        ["Yes"] = [Key.Enter, Key.PadSouth],
        ["No"] = [Key.Escape, Key.PadEast],
        ["Previous"] = [Key.A, Key.Left, Key.PadLeft],
        ["Next"] = [Key.D, Key.Right, Key.PadRight],
        ["Revive1"] = [Key.R, Key.PadWest],
        ["Revive2"] = [Key.T, Key.PadNorth],
        ["Revive3"] = [Key.Y, Key.PadRightStick],
        ["Leave"] = [Key.PadWest],
    };

    /// <summary>What a driver may have under his fingers at any moment.</summary>
    public static List<Key> Driving { get; } = Parse("Accelerate BrakeReverse SteerLeft SteerRight HandBrake Boost NextGear PrevGear");

    /// <summary>Every key that means something.</summary>
    public static IEnumerable<Key> All => s_all.Values.SelectMany(static keys => keys);

    /// <summary>The keys of what a layout names: one or several of these, or single keys, such as "Map No" or "F4".</summary>
    public static List<Key> Parse(string names)
    {
        List<Key> keys = [];
        foreach (string name in names.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            keys.AddRange(s_all.TryGetValue(name, out List<Key>? known) ? known : [KeyLabels.Parse(name)]);
        }

        return keys;
    }

    public static List<Key> Of(string name) => s_all[name];

    /// <summary>Its first key on the keyboard.</summary>
    public static Key KeyOf(string name) => s_all[name].Find(static key => key < Key.MouseLeft);

    /// <summary>Its last key on the keyboard, for those who have known it for long. Mostly there is only one.</summary>
    public static Key FormerKeyOf(string name) => s_all[name].FindLast(static key => key < Key.MouseLeft);

    /// <summary>Its first button on a gamepad; none for some.</summary>
    public static Key ButtonOf(string name) => s_all[name].Find(static key => key >= Key.PadUp);

    /// <summary>The numbers choose from a list, the first of them also a gamepad.</summary>
    public static List<Key> Choice(int index) => Numbered("Choice", index);

    /// <summary>Takes one of the cars that a duel has won.</summary>
    public static List<Key> Prize(int index) => Numbered("Prize", index);

    /// <summary>Brings back one of the team's mates: three at most.</summary>
    public static List<Key> Revive(int index) => s_all["Revive" + (char)('1' + index)];

    /// <summary>Writes the player's own keys into a text: "Press &lt;key=Map> for the map." What names none stays as it is written.</summary>
    /// <remarks>In a text from right to left a key keeps its own direction, and turns nothing around it.</remarks>
    public static string Fill(string text)
    {
        int at = text.IndexOf(Tag, StringComparison.Ordinal);
        if (at < 0)
        {
            return text;
        }

        bool isolates = Arabic.NeedsShaping(text);
        StringBuilder filled = new();
        int done = 0;
        for (; at >= 0; at = text.IndexOf(Tag, done, StringComparison.Ordinal))
        {
            int end = text.IndexOf('>', at) + 1;
            filled.Append(text, done, at - done);
            done = end > 0 ? end : text.Length;
            string tag = text[at..done];
            if (!s_all.TryGetValue(tag[Tag.Length..].TrimEnd('>'), out List<Key>? keys))
            {
                filled.Append(tag);
            }
            else if (isolates)
            {
                filled.Append(Bidi.IsolateStart).Append(KeyLabels.LabelOf(keys)).Append(Bidi.IsolateEnd);
            }
            else
            {
                filled.Append(KeyLabels.LabelOf(keys));
            }
        }

        return filled.Append(text, done, text.Length - done).ToString();
    }

    private static List<Key> Numbered(string name, int index) => s_all.TryGetValue(name + (char)('1' + index), out List<Key>? keys) ? [.. keys] : [Key.One + index];
}
