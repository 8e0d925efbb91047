using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tovan.Engine.Drawing;

/// <summary>The window over the whole screen on which it stands, without title and panels. The desktop does it and knows the way back; where none can, the window does it itself.</summary>
internal static unsafe class WholeScreen
{
    private const string States = "_NET_WM_STATE", Whole = "_NET_WM_STATE_FULLSCREEN";
    private const nint Cardinal = 6, Atom = 4;
    private const int ClientMessage = 33;
    private const nint ToDesktop = (1 << 19) | (1 << 20);
    private const int Replace = 0;

    // SPEED: asked for all the time, and to find it takes a question for each window on the desktop.
    private static nint? s_own;
    private static int s_generation = -1;

    /// <summary>As the desktop has it: the player may also have asked there.</summary>
    public static bool IsFilled => FindOnDesktop() is { } window ? Array.IndexOf(Screen.Read(window, States, Atom), Screen.Atom(Whole)) >= 0 : Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);

    public static void Toggle()
    {
        if (FindOnDesktop() is not { } window)
        {
            Raylib.ToggleBorderlessWindowed();
            return;
        }

        Message ask = new() { Type = ClientMessage, Window = window, Kind = Screen.Atom(States), Format = 32, Action = IsFilled ? 0 : 1, State = Screen.Atom(Whole), Source = 1 };
        _ = XSendEvent(Screen.Display, XDefaultRootWindow(Screen.Display), 0, ToDesktop, &ask);
        _ = XFlush(Screen.Display);
    }

    /// <summary>Before the window is shown: it opens like that.</summary>
    /// <returns>False where it has to be asked for afterwards.</returns>
    public static bool Begin()
    {
        if (FindOnDesktop() is not { } window)
        {
            return false;
        }

        nint state = Screen.Atom(Whole);
        _ = XChangeProperty(Screen.Display, window, Screen.Atom(States), Atom, 32, Replace, &state, 1);
        _ = XSync(Screen.Display, 0);
        return true;
    }

    private static nint? FindOnDesktop()
    {
        if (!OperatingSystem.IsLinux())
        {
            return null;
        }

        if (s_generation != Gl.Generation)
        {
            s_generation = Gl.Generation;
            nint root = XDefaultRootWindow(Screen.Display);

            // No other window may close meanwhile: X ends programs that ask for one that is gone.
            _ = XGrabServer(Screen.Display);
            s_own = Array.IndexOf(Screen.Read(root, "_NET_SUPPORTED", Atom), Screen.Atom(Whole)) >= 0 ? FindOwn(root, levels: 3) : null;
            _ = XUngrabServer(Screen.Display);
            _ = XFlush(Screen.Display);
        }

        return s_own;
    }

    /// <summary>The window library does not tell. Desktops put windows into frames of theirs.</summary>
    private static nint? FindOwn(nint parent, int levels)
    {
        nint* children = null;
        if (levels == 0 || XQueryTree(Screen.Display, parent, out _, out _, &children, out uint count) == 0)
        {
            return null;
        }

        nint? own = null;
        for (uint i = 0; i < count && own is null; i++)
        {
            own = Screen.Read(children[i], "_NET_WM_PID", Cardinal) is [var process] && process == Environment.ProcessId ? children[i] : FindOwn(children[i], levels - 1);
        }

        if (children is not null)
        {
            _ = XFree(children);
        }

        return own;
    }

    [DllImport("libX11.so.6")]
    private static extern nint XDefaultRootWindow(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XQueryTree(nint display, nint window, out nint root, out nint parent, nint** children, out uint count);

    [DllImport("libX11.so.6")]
    private static extern int XSendEvent(nint display, nint window, int propagates, nint mask, Message* message);

    [DllImport("libX11.so.6")]
    private static extern int XChangeProperty(nint display, nint window, nint property, nint type, int format, int how, nint* values, int count);

    [DllImport("libX11.so.6")]
    private static extern int XGrabServer(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XUngrabServer(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XFlush(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XSync(nint display, int discard);

    [DllImport("libX11.so.6")]
    private static extern int XFree(void* data);

    /// <summary>As wide as the widest event.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Message
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(32)]
        public nint Window;

        [FieldOffset(40)]
        public nint Kind;

        [FieldOffset(48)]
        public int Format;

        [FieldOffset(56)]
        public nint Action;

        [FieldOffset(64)]
        public nint State;

        [FieldOffset(80)]
        public nint Source;
    }
}
