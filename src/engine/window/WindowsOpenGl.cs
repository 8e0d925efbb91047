using System.Runtime.InteropServices;

namespace Tovan.Engine.Drawing;

/// <summary>Asks Windows for an OpenGL before the window library does, which ends the program where the graphics driver has none.</summary>
internal static unsafe class WindowsOpenGl
{
    private const uint PopUp = 0x8000_0000;
    private const int DoubleBuffered = 1, ToWindow = 4, WithOpenGl = 0x20;
    private const int End = 0, MajorVersion = 0x2091, MinorVersion = 0x2092, ProfileMask = 0x9126, CoreProfile = 1;

    /// <summary>Whether a context can be had as the window will ask for it.</summary>
    public static bool Has(int major, int minor)
    {
        // Any window will do, and this kind is always there.
        nint window = CreateWindowExW(0, "STATIC", "", PopUp, 0, 0, 1, 1, 0, 0, 0, 0);
        nint canvas = GetDC(window);
        nint plain = 0;
        try
        {
            PixelFormat format = new() { Size = (ushort)sizeof(PixelFormat), Version = 1, Flags = DoubleBuffered | ToWindow | WithOpenGl, ColourBits = 32 };
            int number = ChoosePixelFormat(canvas, ref format);
            if (number == 0 || SetPixelFormat(canvas, number, ref format) == 0 || (plain = wglCreateContext(canvas)) == 0 || wglMakeCurrent(canvas, plain) == 0)
            {
                return false;
            }

            var create = (delegate* unmanaged<nint, nint, int*, nint>)wglGetProcAddress("wglCreateContextAttribsARB");
            if (create is null)
            {
                return false;
            }

            int* wish = stackalloc int[] { MajorVersion, major, MinorVersion, minor, ProfileMask, CoreProfile, End };
            nint context = create(canvas, 0, wish);
            _ = context != 0 && wglDeleteContext(context) != 0;
            return context != 0;
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            return false;
        }
        finally
        {
            if (plain != 0)
            {
                _ = wglMakeCurrent(0, 0);
                _ = wglDeleteContext(plain);
            }

            _ = ReleaseDC(window, canvas);
            _ = DestroyWindow(window);
        }
    }

    [DllImport("user32", CharSet = CharSet.Unicode)]
    private static extern nint CreateWindowExW(uint extended, string kind, string title, uint style, int x, int y, int width, int height, nint parent, nint menu, nint program, nint argument);

    [DllImport("user32")]
    private static extern int DestroyWindow(nint window);

    [DllImport("user32")]
    private static extern nint GetDC(nint window);

    [DllImport("user32")]
    private static extern int ReleaseDC(nint window, nint canvas);

    [DllImport("gdi32")]
    private static extern int ChoosePixelFormat(nint canvas, ref PixelFormat format);

    [DllImport("gdi32")]
    private static extern int SetPixelFormat(nint canvas, int number, ref PixelFormat format);

    [DllImport("opengl32")]
    private static extern nint wglCreateContext(nint canvas);

    [DllImport("opengl32")]
    private static extern int wglMakeCurrent(nint canvas, nint context);

    [DllImport("opengl32")]
    private static extern int wglDeleteContext(nint context);

    [DllImport("opengl32")]
    private static extern nint wglGetProcAddress([MarshalAs(UnmanagedType.LPStr)] string name);

    [StructLayout(LayoutKind.Sequential, Size = 40)]
    private struct PixelFormat
    {
        public ushort Size;
        public ushort Version;
        public int Flags;
        public byte Kind;
        public byte ColourBits;
    }
}
