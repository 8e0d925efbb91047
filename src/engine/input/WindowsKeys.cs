namespace Tovan.Engine;

/// <summary>Which key a message of Windows is about, by its place. What an input method takes to write a sign of several keys, as for Chinese, is not for the text field as well.</summary>
/// <param name="placeOf">The place of a key by its meaning, for programs that press keys for the player and leave the place out; above a byte for a key that came later.</param>
public sealed class WindowsKeys(Func<int, int> placeOf)
{
    /// <summary>What a key means that an input method has taken.</summary>
    private const int Taken = 0xE5;

    private const int IsExtended = 1 << 24, WasDown = 1 << 30;

    /// <summary>By the numbers of their places, from 1 on.</summary>
    private static readonly Key[] s_places =
    [
        Key.Escape, Key.One, Key.Two, Key.Three, Key.Four, Key.Five, Key.Six, Key.Seven, Key.Eight, Key.Nine, Key.Zero, Key.Minus, Key.Equal, Key.Backspace,
        Key.Tab, Key.Q, Key.W, Key.E, Key.R, Key.T, Key.Y, Key.U, Key.I, Key.O, Key.P, Key.LeftBracket, Key.RightBracket, Key.Enter,
        Key.LeftControl, Key.A, Key.S, Key.D, Key.F, Key.G, Key.H, Key.J, Key.K, Key.L, Key.Semicolon, Key.Apostrophe, Key.Grave,
        Key.LeftShift, Key.Backslash, Key.Z, Key.X, Key.C, Key.V, Key.B, Key.N, Key.M, Key.Comma, Key.Period, Key.Slash, Key.RightShift,
        Key.KeypadMultiply, Key.LeftAlt, Key.Space, Key.CapsLock, Key.F1, Key.F2, Key.F3, Key.F4, Key.F5, Key.F6, Key.F7, Key.F8, Key.F9, Key.F10,
        Key.None, Key.None, Key.Keypad7, Key.Keypad8, Key.Keypad9, Key.KeypadSubtract, Key.Keypad4, Key.Keypad5, Key.Keypad6, Key.KeypadAdd, Key.Keypad1, Key.Keypad2, Key.Keypad3, Key.Keypad0, Key.KeypadDecimal,
        Key.None, Key.None, Key.World, Key.F11, Key.F12,
    ];

    /// <summary>Those that came to the keyboard later have the number of an older one, and a mark.</summary>
    private static readonly Dictionary<int, Key> s_extended = new()
    {
        [0x1C] = Key.KeypadEnter, [0x1D] = Key.RightControl, [0x35] = Key.KeypadDivide, [0x36] = Key.RightShift, [0x38] = Key.RightAlt,
        [0x47] = Key.Home, [0x48] = Key.Up, [0x49] = Key.PageUp, [0x4B] = Key.Left, [0x4D] = Key.Right, [0x4F] = Key.End, [0x50] = Key.Down, [0x51] = Key.PageDown,
        [0x52] = Key.Insert, [0x53] = Key.Delete, [0x5B] = Key.LeftSuper, [0x5C] = Key.RightSuper,
    };

    private KeySet _taken;

    // The window library keeps no state of those that an input method wants, and a wrong one where the place is missing.
    private KeySet _unseen;

    /// <summary>It is down, whatever the window library says.</summary>
    public bool IsHeldUnseen(Key key) => _unseen.Has(key);

    /// <param name="meant">Its meaning on the chosen keyboard.</param>
    /// <param name="told">The message's bits: the place and how it was pressed.</param>
    /// <param name="isTyping">A text field has the keyboard. On the road an input method that was left on must not stop the car.</param>
    /// <returns>None for what the game does not hear of. It always hears of a key that is let go.</returns>
    public Key Read(bool isDown, int meant, int told, bool isTyping)
    {
        Key key = PlaceOf(meant, told, out bool isSeen);

        // Held on when the sign is written, it would delete what stands before that.
        bool isStillTaken = _taken.Has(key) && (told & WasDown) != 0;
        _taken.Remove(key);
        _unseen.Remove(key);
        if (!isDown)
        {
            return key;
        }

        if (isStillTaken || (isTyping && meant == Taken))
        {
            _taken.Add(key);
            return Key.None;
        }

        if (!isSeen)
        {
            _unseen.Add(key);
        }

        return key;
    }

    private Key PlaceOf(int meant, int told, out bool isSeen)
    {
        int place = (told >> 16) & 0xFF;
        bool isLater = (told & IsExtended) != 0;
        isSeen = place > 0 && meant != Taken;
        if (place == 0)
        {
            int found = placeOf(meant);
            place = found & 0xFF;
            isLater |= found > 0xFF || IsBesideNumbers(meant);
        }

        return isLater ? s_extended.GetValueOrDefault(place) : place > 0 && place <= s_places.Length ? s_places[place - 1] : Key.None;
    }

    /// <summary>The arrows and their neighbours, which the number pad has as well: there they mean numbers.</summary>
    private static bool IsBesideNumbers(int meant) => meant is (>= 0x21 and <= 0x28) or 0x2D or 0x2E;
}
