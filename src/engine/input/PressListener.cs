using System.Runtime.InteropServices;

namespace Tovan.Engine;

/// <summary>Hears of every press of a mouse button from the system: the window only keeps the state that a frame ends with.</summary>
internal sealed unsafe class PressListener
{
    private const int GenericEvent = 35;
    private const int RawButtonPress = 15;
    private const int AllMasterDevices = 1;

    private readonly nint _display;
    private readonly int _opcode;

    private PressListener(nint display, int opcode) => (_display, _opcode) = (display, opcode);

    /// <summary>None on other systems, and where the X server cannot tell.</summary>
    public static PressListener? Open()
    {
        if (OperatingSystem.IsWindows())
        {
            return new PressListener(0, 0);
        }

        if (!OperatingSystem.IsLinux())
        {
            return null;
        }

        try
        {
            nint display = XOpenDisplay(0);
            int major = 2;
            int minor = 1;
            if (display == 0 || XQueryExtension(display, "XInputExtension", out int opcode, out _, out _) == 0 || XIQueryVersion(display, ref major, ref minor) != 0)
            {
                return null;
            }

            byte* bits = stackalloc byte[4];
            new Span<byte>(bits, 4).Clear();
            bits[RawButtonPress >> 3] = 1 << (RawButtonPress & 7);
            EventMask mask = new() { Device = AllMasterDevices, Length = 4, Bits = bits };
            return XISelectEvents(display, XDefaultRootWindow(display), &mask, 1) == 0 ? new PressListener(display, opcode) : null;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    /// <summary>Counts the presses since the last question: left, middle, right.</summary>
    public void Read(Span<int> presses)
    {
        presses.Clear();
        if (OperatingSystem.IsWindows())
        {
            ReadWindows(presses);
            return;
        }

        Event heard;
        while (XPending(_display) > 0)
        {
            _ = XNextEvent(_display, &heard);
            if (heard.Type != GenericEvent || heard.Extension != _opcode || XGetEventData(_display, &heard) == 0)
            {
                continue;
            }

            int button = heard.Data->Button - 1;
            if (heard.Kind == RawButtonPress && button >= 0 && button < presses.Length)
            {
                presses[button]++;
            }

            XFreeEventData(_display, &heard);
        }
    }

    /// <summary>It tells whether there was a press since the last question, and names the buttons as they are built, also to those who have them the other way round.</summary>
    private static void ReadWindows(Span<int> presses)
    {
        bool isSwapped = GetSystemMetrics(ButtonsAreSwapped) != 0;
        presses[0] = GetAsyncKeyState(isSwapped ? RightButton : LeftButton) & 1;
        presses[1] = GetAsyncKeyState(MiddleButton) & 1;
        presses[2] = GetAsyncKeyState(isSwapped ? LeftButton : RightButton) & 1;
    }

    private const int LeftButton = 1, RightButton = 2, MiddleButton = 4;
    private const int ButtonsAreSwapped = 23;

    [DllImport("user32")]
    private static extern short GetAsyncKeyState(int key);

    [DllImport("user32")]
    private static extern int GetSystemMetrics(int what);

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    private static extern nint XDefaultRootWindow(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XQueryExtension(nint display, [MarshalAs(UnmanagedType.LPStr)] string name, out int opcode, out int firstEvent, out int firstError);

    [DllImport("libX11.so.6")]
    private static extern int XPending(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XNextEvent(nint display, Event* heard);

    [DllImport("libX11.so.6")]
    private static extern int XGetEventData(nint display, Event* heard);

    [DllImport("libX11.so.6")]
    private static extern void XFreeEventData(nint display, Event* heard);

    [DllImport("libXi.so.6")]
    private static extern int XIQueryVersion(nint display, ref int major, ref int minor);

    [DllImport("libXi.so.6")]
    private static extern int XISelectEvents(nint display, nint window, EventMask* masks, int count);

    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int Device;
        public int Length;
        public byte* Bits;
    }

    /// <summary>As wide as the widest event, with what matters of one that an extension sends.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Event
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(32)]
        public int Extension;

        [FieldOffset(36)]
        public int Kind;

        [FieldOffset(48)]
        public RawPress* Data;
    }

    [StructLayout(LayoutKind.Explicit)]
    private struct RawPress
    {
        [FieldOffset(56)]
        public int Button;
    }
}
