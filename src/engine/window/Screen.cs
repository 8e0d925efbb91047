using System.Runtime.InteropServices;

namespace Tovan.Engine.Drawing;

/// <summary>The window library does not survive a missing display or an OpenGL that is too old, so both are asked for first.</summary>
internal static unsafe class Screen
{
    private const int End = 0;
    private const int RenderType = 0x8011, RgbaBit = 1;
    private const int MajorVersion = 0x2091, MinorVersion = 0x2092, ProfileMask = 0x9126, CoreProfile = 1;

    /// <summary>Left open: a virtual screen starts anew when its last client goes, and would refuse the window meanwhile.</summary>
    public static nint Display { get; } = OpenDisplay();

    public static bool IsThere => Display != 0;

    /// <summary>Whether a context can be had as the window will ask for it.</summary>
    public static bool HasOpenGl(int major, int minor)
    {
        // Without a handler of ours a refusal would end the program.
        nint former = XSetErrorHandler(&PassOver);
        nint configs = 0;
        try
        {
            configs = glXChooseFBConfig(Display, XDefaultScreen(Display), [RenderType, RgbaBit, End], out int count);
            var create = (delegate* unmanaged<nint, nint, nint, int, int*, nint>)glXGetProcAddressARB("glXCreateContextAttribsARB");
            if (configs == 0 || count == 0 || create is null)
            {
                return false;
            }

            int* wish = stackalloc int[] { MajorVersion, major, MinorVersion, minor, ProfileMask, CoreProfile, End };
            nint context = create(Display, *(nint*)configs, 0, 1, wish);
            _ = XSync(Display, 0);
            if (context == 0)
            {
                return false;
            }

            glXDestroyContext(Display, context);
            return true;
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            return false;
        }
        finally
        {
            if (configs != 0)
            {
                _ = XFree(configs);
            }

            _ = XSetErrorHandler((delegate* unmanaged<nint, nint, int>)former);
        }
    }

    /// <summary>None if nobody has ever spoken of it.</summary>
    public static nint Atom(string name) => XInternAtom(Display, name, 1);

    /// <summary>What a window says of itself, or the desktop of it: whole numbers of one type. Empty when it says nothing.</summary>
    public static nint[] Read(nint window, string property, nint type)
    {
        const int most = 1024;
        nint* values = null;
        nint wanted = Atom(property);
        if (wanted == 0 || XGetWindowProperty(Display, window, wanted, 0, most, 0, type, out _, out _, out nint count, out _, &values) != 0 || values is null)
        {
            return [];
        }

        nint[] read = new Span<nint>(values, (int)count).ToArray();
        _ = XFree((nint)values);
        return read;
    }

    private static nint OpenDisplay()
    {
        try
        {
            return XOpenDisplay(0);
        }
        catch (DllNotFoundException)
        {
            return 0;
        }
    }

    [UnmanagedCallersOnly]
    private static int PassOver(nint display, nint error) => 0;

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    private static extern int XDefaultScreen(nint display);

    [DllImport("libX11.so.6")]
    private static extern nint XSetErrorHandler(delegate* unmanaged<nint, nint, int> handler);

    [DllImport("libX11.so.6")]
    private static extern int XSync(nint display, int discard);

    [DllImport("libX11.so.6")]
    private static extern int XFree(nint data);

    [DllImport("libX11.so.6")]
    private static extern nint XInternAtom(nint display, [MarshalAs(UnmanagedType.LPStr)] string name, int onlyIfExists);

    [DllImport("libX11.so.6")]
    private static extern int XGetWindowProperty(nint display, nint window, nint property, nint from, nint length, int deletes, nint type, out nint actual, out int format, out nint count, out nint left, nint** value);

    [DllImport("libGL.so.1")]
    private static extern nint glXChooseFBConfig(nint display, int screen, int[] attributes, out int count);

    [DllImport("libGL.so.1", CharSet = CharSet.Ansi)]
    private static extern nint glXGetProcAddressARB(string name);

    [DllImport("libGL.so.1")]
    private static extern void glXDestroyContext(nint display, nint context);
}
