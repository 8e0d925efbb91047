using System.Runtime.InteropServices;
using Tovan.Engine.Drawing;

namespace Tovan.Engine;

/// <summary>Which key X means by a number: it has a name for each place on the keyboard.</summary>
internal static unsafe class XKeys
{
    private const uint CoreKeyboard = 0x100;
    private const uint KeyNames = 1 << 9;

    /// <summary>Keys by the names that X gives to their places, in rows that are numbered from 1.</summary>
    private static readonly (string Row, Key[] Keys)[] s_rows =
    [
        ("AE", [Key.One, Key.Two, Key.Three, Key.Four, Key.Five, Key.Six, Key.Seven, Key.Eight, Key.Nine, Key.Zero, Key.Minus, Key.Equal]),
        ("AD", [Key.Q, Key.W, Key.E, Key.R, Key.T, Key.Y, Key.U, Key.I, Key.O, Key.P, Key.LeftBracket, Key.RightBracket]),
        ("AC", [Key.A, Key.S, Key.D, Key.F, Key.G, Key.H, Key.J, Key.K, Key.L, Key.Semicolon, Key.Apostrophe]),
        ("AB", [Key.Z, Key.X, Key.C, Key.V, Key.B, Key.N, Key.M, Key.Comma, Key.Period, Key.Slash]),
        ("FK", [Key.F1, Key.F2, Key.F3, Key.F4, Key.F5, Key.F6, Key.F7, Key.F8, Key.F9, Key.F10, Key.F11, Key.F12]),
    ];

    private static readonly Dictionary<string, Key> s_others = new()
    {
        ["TLDE"] = Key.Grave, ["BKSL"] = Key.Backslash, ["SPCE"] = Key.Space, ["ESC"] = Key.Escape, ["RTRN"] = Key.Enter, ["TAB"] = Key.Tab, ["BKSP"] = Key.Backspace,
        ["INS"] = Key.Insert, ["DELE"] = Key.Delete, ["UP"] = Key.Up, ["DOWN"] = Key.Down, ["LEFT"] = Key.Left, ["RGHT"] = Key.Right,
        ["PGUP"] = Key.PageUp, ["PGDN"] = Key.PageDown, ["HOME"] = Key.Home, ["END"] = Key.End,
        ["LFSH"] = Key.LeftShift, ["RTSH"] = Key.RightShift, ["LCTL"] = Key.LeftControl, ["RCTL"] = Key.RightControl, ["LALT"] = Key.LeftAlt, ["RALT"] = Key.RightAlt, ["LWIN"] = Key.LeftSuper, ["RWIN"] = Key.RightSuper,
        ["LSGT"] = Key.World, ["CAPS"] = Key.CapsLock, ["KPEN"] = Key.KeypadEnter, ["KPAD"] = Key.KeypadAdd, ["KPSU"] = Key.KeypadSubtract, ["KPMU"] = Key.KeypadMultiply, ["KPDV"] = Key.KeypadDivide, ["KPDL"] = Key.KeypadDecimal,
        ["KP0"] = Key.Keypad0, ["KP1"] = Key.Keypad1, ["KP2"] = Key.Keypad2, ["KP3"] = Key.Keypad3, ["KP4"] = Key.Keypad4, ["KP5"] = Key.Keypad5, ["KP6"] = Key.Keypad6, ["KP7"] = Key.Keypad7, ["KP8"] = Key.Keypad8, ["KP9"] = Key.Keypad9,
    };

    private static readonly Key[] s_places = FindPlaces();

    /// <summary>None for keys that the game does not know.</summary>
    public static Key PlaceOf(int code) => s_places[code];

    /// <summary>By their numbers, a bit for each.</summary>
    public static KeySet Held()
    {
        byte* down = stackalloc byte[32];
        _ = XQueryKeymap(Screen.Display, down);
        KeySet held = default;
        for (int code = 0; code < s_places.Length; code++)
        {
            if ((down[code >> 3] & (1 << (code & 7))) != 0)
            {
                held.Add(s_places[code]);
            }
        }

        return held;
    }

    private static Key[] FindPlaces()
    {
        Dictionary<string, Key> names = new(s_others);
        foreach ((string row, Key[] keys) in s_rows)
        {
            for (int i = 0; i < keys.Length; i++)
            {
                names[$"{row}{i + 1:D2}"] = keys[i];
            }
        }

        Key[] places = new Key[256];
        Keyboard* keyboard = XkbGetMap(Screen.Display, 0, CoreKeyboard);
        if (keyboard is null)
        {
            return places;
        }

        if (XkbGetNames(Screen.Display, KeyNames, keyboard) == 0 && keyboard->Names->Keys is not null)
        {
            for (int code = keyboard->FirstCode; code <= keyboard->LastCode; code++)
            {
                string name = new((sbyte*)(keyboard->Names->Keys + code), 0, sizeof(int));
                places[code] = names.GetValueOrDefault(name.TrimEnd('\0'));
            }
        }

        XkbFreeKeyboard(keyboard, 0, 1);
        return places;
    }

    [DllImport("libX11.so.6")]
    private static extern int XQueryKeymap(nint display, byte* keys);

    [DllImport("libX11.so.6")]
    private static extern Keyboard* XkbGetMap(nint display, uint which, uint device);

    [DllImport("libX11.so.6")]
    private static extern int XkbGetNames(nint display, uint which, Keyboard* keyboard);

    [DllImport("libX11.so.6")]
    private static extern void XkbFreeKeyboard(Keyboard* keyboard, uint which, int isWhole);

    [StructLayout(LayoutKind.Explicit)]
    private struct Keyboard
    {
        [FieldOffset(12)]
        public byte FirstCode;

        [FieldOffset(13)]
        public byte LastCode;

        [FieldOffset(48)]
        public Names* Names;
    }

    [StructLayout(LayoutKind.Explicit)]
    private struct Names
    {
        /// <summary>Four letters for each code.</summary>
        [FieldOffset(456)]
        public int* Keys;
    }
}
