using System.Globalization;
using System.Runtime.InteropServices;
using Tovan.Engine.Drawing;

namespace Tovan.Engine;

/// <summary>What the player's keyboard has printed on a key: where others have a W, the French have a Z.</summary>
internal static unsafe class KeyboardLayout
{
    /// <summary>Seconds until the player may have chosen another one.</summary>
    private const double Fresh = 2;

    // X numbers the keys of the three rows of letters and the row above them one after the other.
    private const int FirstCode = 10;
    private const int LastCode = 61;

    private static readonly (int Code, Key[] Keys)[] s_rows =
    [
        (20, [Key.Minus, Key.Equal]),
        (24, [Key.Q, Key.W, Key.E, Key.R, Key.T, Key.Y, Key.U, Key.I, Key.O, Key.P, Key.LeftBracket, Key.RightBracket]),
        (38, [Key.A, Key.S, Key.D, Key.F, Key.G, Key.H, Key.J, Key.K, Key.L, Key.Semicolon, Key.Apostrophe, Key.Grave]),
        (51, [Key.Backslash, Key.Z, Key.X, Key.C, Key.V, Key.B, Key.N, Key.M, Key.Comma, Key.Period, Key.Slash]),
    ];

    private static readonly Dictionary<Key, string> s_letters = [];
    private static double s_readAt = double.NegativeInfinity;
    private static nint s_display;

    /// <summary>None where it is the one that all keyboards know: digits, and letters beside those of another alphabet.</summary>
    public static string? LetterOf(Key key)
    {
        if (Input.Feed.Letter(key) is { } fed)
        {
            return fed;
        }

        if (Window.IsOpen && OperatingSystem.IsLinux() && Clock.RealTime - s_readAt > Fresh)
        {
            s_readAt = Clock.RealTime;
            Read();
        }

        return s_letters.GetValueOrDefault(key);
    }

    private static void Read()
    {
        s_letters.Clear();
        try
        {
            s_display = s_display == 0 ? XOpenDisplay(0) : s_display;
            if (s_display == 0)
            {
                return;
            }

            // Room for more than it needs; the first byte is the group in use, of which two can be told here.
            byte* state = stackalloc byte[64];
            int column = XkbGetState(s_display, CoreKeyboard, state) == 0 && state[0] == 1 ? 2 : 0;
            int columns;
            nuint* signs = XGetKeyboardMapping(s_display, FirstCode, LastCode - FirstCode + 1, &columns);
            if (signs == null)
            {
                return;
            }

            foreach ((int first, Key[] keys) in s_rows)
            {
                for (int i = 0; i < keys.Length; i++)
                {
                    nuint* own = signs + ((first + i - FirstCode) * columns);
                    if (LetterOf(column < columns && own[column] != 0 ? own[column] : own[0]) is { } letter)
                    {
                        s_letters[keys[i]] = letter;
                    }
                }
            }

            _ = XFree(signs);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Warning("The letters of the keyboard cannot be read: " + e.Message);
            s_readAt = double.PositiveInfinity;
        }
    }

    /// <summary>X numbers Latin signs as Unicode does; accents that wait for a letter have numbers of their own.</summary>
    private static string? LetterOf(nuint sign) => sign switch
    {
        '=' => "+",
        > ' ' and <= 0xFF => char.ToUpper((char)sign, CultureInfo.InvariantCulture).ToString(),
        0xFE50 => "`",
        0xFE51 => "´",
        0xFE52 => "^",
        0xFE53 => "~",
        0xFE57 => "¨",
        _ => null,
    };

    private const uint CoreKeyboard = 0x100;

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    private static extern int XkbGetState(nint display, uint device, byte* state);

    [DllImport("libX11.so.6")]
    private static extern nuint* XGetKeyboardMapping(nint display, byte first, int count, int* columns);

    [DllImport("libX11.so.6")]
    private static extern int XFree(void* data);
}
