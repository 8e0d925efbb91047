namespace Tovan.Engine.Interface;

/// <summary>A press is meant for what the player has seen. Who hammers one key to get on from screen to screen has time to see each: the key that another screen has just heard waits for a moment.</summary>
/// <remarks>Only for buttons that go on (<c>Yes</c>). What closes or opens again may be as quick as the hand.</remarks>
internal static class Haste
{
    /// <summary>Whoever has pressed no key for so long has looked before he presses the next.</summary>
    private const double RowSeconds = 3;

    /// <summary>What the last press has asked for over its own screen, such as "Buy this car?", is expected.</summary>
    private const double ExpectedSeconds = 0.4;

    private static readonly Key[] s_watched = [.. KeyBindings.Of("GoOn").Union(KeyBindings.Of("No"))];
    private static readonly (double At, ButtonKeys? By)[] s_last = new (double, ButtonKeys?)[s_watched.Length];
    private static double s_rowUntil;

    public static void Forget()
    {
        Array.Clear(s_last);
        s_rowUntil = 0;
    }

    /// <summary>Before the presses of a frame are given away: during a row it is known since when each button can be seen.</summary>
    public static void Watch(List<KeyListener> all, Func<ButtonKeys, bool> canBePressed)
    {
        foreach (Key key in s_watched)
        {
            if (Input.WentDown(key))
            {
                s_rowUntil = Clock.UnscaledTime + RowSeconds;
            }
        }

        if (Clock.UnscaledTime > s_rowUntil)
        {
            if (s_rowUntil > 0)
            {
                // It would keep closed screens alive.
                Forget();
            }

            return;
        }

        foreach (KeyListener listener in all)
        {
            if (listener is ButtonKeys { Pressing: Key.None } button && GoesOn(button) && !canBePressed(button))
            {
                button.SeenSince = Clock.UnscaledTime;
            }
        }
    }

    /// <summary>The press was on its way to another screen, which is gone.</summary>
    public static bool IsTooEarly(ButtonKeys button, Key key)
    {
        int index = Array.IndexOf(s_watched, key);
        if (index < 0 || !GoesOn(button))
        {
            return false;
        }

        (double at, ButtonKeys? by) = s_last[index];
        double now = Clock.UnscaledTime;
        bool isExpected = by && by.IsActiveAndEnabled && KeyRoad.IsInFront(button.Transform, by.Transform);
        return at > 0 && now - at < RowSeconds && by != button && now - button.SeenSince < (isExpected ? ExpectedSeconds : button.SecondsToSee);
    }

    /// <summary>After the presses of a frame are given away.</summary>
    public static void Remember(List<KeyListener> all)
    {
        for (int i = 0; i < s_watched.Length; i++)
        {
            Key key = s_watched[i];
            if (!Input.WentDown(key) || Input.IsTyped(key))
            {
                continue;
            }

            ButtonKeys? by = null;
            foreach (KeyListener listener in all)
            {
                by = listener is ButtonKeys button && button.Pressing == key ? button : by;
            }

            s_last[i] = (Clock.UnscaledTime, by);
        }
    }

    private static bool GoesOn(ButtonKeys button) => button.Keys.Contains(Key.Enter);
}
