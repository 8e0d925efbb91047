using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovan.Engine.Drawing;

/// <summary>Hears the window's cross from any thread: the window library reads events only at the end of a frame, and a frame that hangs has none.</summary>
internal sealed unsafe class CloseListener
{
    private const int ClientMessage = 33;

    private static nint s_protocols;
    private static nint s_deleteWindow;

    private readonly nint _display;

    private CloseListener(nint display)
    {
        _display = display;
        s_protocols = XInternAtom(display, "WM_PROTOCOLS", 0);
        s_deleteWindow = XInternAtom(display, "WM_DELETE_WINDOW", 0);
    }

    /// <summary>To be called where the window is drawn. None on other systems, which offer to end a window that does not answer.</summary>
    public static CloseListener? Open()
    {
        if (!OperatingSystem.IsLinux())
        {
            return null;
        }

        try
        {
            // The cross is told to the connection that made the window, and to no other.
            return glXGetCurrentDisplay() is not 0 and var display ? new CloseListener(display) : null;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    /// <summary>Takes the cross out of what has not been read yet; all else stays for the window.</summary>
    public bool Take()
    {
        Event heard;
        return XCheckIfEvent(_display, &heard, &IsClose, 0) != 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int IsClose(nint display, Event* heard, nint argument) =>
        heard->Type == ClientMessage && heard->Message == s_protocols && heard->Word == s_deleteWindow ? 1 : 0;

    [DllImport("libGL.so.1")]
    private static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    private static extern nint XInternAtom(nint display, [MarshalAs(UnmanagedType.LPStr)] string name, int onlyIfExists);

    [DllImport("libX11.so.6")]
    private static extern int XCheckIfEvent(nint display, Event* heard, delegate* unmanaged[Cdecl]<nint, Event*, nint, int> isWanted, nint argument);

    /// <summary>As wide as the widest event, with what matters of a message.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Event
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(40)]
        public nint Message;

        [FieldOffset(56)]
        public nint Word;
    }
}
