using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tovan.Engine.Drawing;

/// <summary>The part of the screen that panels and task bars leave free, and how a window fits there: in proportion, with its title bar within reach.</summary>
public readonly record struct Desk(int X, int Y, int Width, int Height, float Scale = 1)
{
    /// <summary>Screens are laid out for no less.</summary>
    private const int LeastWidth = 1280, LeastHeight = 720;

    private const float ShareOfHeight = 2 / 3f;

    /// <summary>What is left when a player makes a maximised window smaller.</summary>
    private const float ShareOfSmall = 0.75f;

    /// <summary>No desktop has higher ones, unless all is scaled.</summary>
    private const int TitleHeight = 40;

    private int Title => (int)(TitleHeight * Scale);

    /// <summary>The size of the picture, and whether the window should rather fill the desk because a usual one does not fit.</summary>
    public (int Width, int Height, bool IsWhole) UsualWindow
    {
        get
        {
            if (Width < LeastWidth || Height - Title < LeastHeight)
            {
                return ((int)(Width * ShareOfSmall), (int)(Height * ShareOfSmall), true);
            }

            int height = Math.Max(LeastHeight, (int)Math.Min(Height * ShareOfHeight, Width * ShareOfHeight * LeastHeight / LeastWidth));
            return (height * LeastWidth / LeastHeight, height, false);
        }
    }

    /// <summary>In the middle; of one that is too large, the upper left corner can be reached.</summary>
    public (int X, int Y) PlaceFor(int width, int height) => (X + Math.Max(0, (Width - width) / 2), Y + Math.Max(Title, (Height + Title - height) / 2));

    /// <summary>That of the screen on which the window is. None where no desktop has windows to move.</summary>
    public static unsafe Desk? Find()
    {
        Sides free;
        if (!(OperatingSystem.IsWindows() ? SystemParametersInfoW(GetWorkArea, 0, &free, 0) != 0 : OperatingSystem.IsLinux() && AskDesktop(&free)))
        {
            return null;
        }

        // X names one area for all screens together.
        int screen = Raylib.GetCurrentMonitor();
        Vector2 corner = Raylib.GetMonitorPosition(screen);
        int x = Math.Max(free.Left, (int)corner.X);
        int y = Math.Max(free.Top, (int)corner.Y);
        int width = Math.Min(free.Right, (int)corner.X + Raylib.GetMonitorWidth(screen)) - x;
        int height = Math.Min(free.Bottom, (int)corner.Y + Raylib.GetMonitorHeight(screen)) - y;
        return width > 0 && height > 0 ? new Desk(x, y, width, height, Math.Max(1, Raylib.GetWindowScaleDPI().Y)) : null;
    }

    private static unsafe bool AskDesktop(Sides* free)
    {
        nint* area = null;
        nint wanted = XInternAtom(Screen.Display, "_NET_WORKAREA", 1);
        if (wanted == 0 || XGetWindowProperty(Screen.Display, XDefaultRootWindow(Screen.Display), wanted, 0, 4, 0, Cardinal, out _, out _, out nint count, out _, &area) != 0 || area is null)
        {
            return false;
        }

        if (count == 4)
        {
            *free = new Sides((int)area[0], (int)area[1], (int)(area[0] + area[2]), (int)(area[1] + area[3]));
        }

        _ = XFree(area);
        return count == 4;
    }

    private const uint GetWorkArea = 0x30;
    private const nint Cardinal = 6;

    [DllImport("user32")]
    private static extern unsafe int SystemParametersInfoW(uint action, uint number, Sides* area, uint how);

    [DllImport("libX11.so.6")]
    private static extern nint XInternAtom(nint display, [MarshalAs(UnmanagedType.LPStr)] string name, int onlyIfExists);

    [DllImport("libX11.so.6")]
    private static extern nint XDefaultRootWindow(nint display);

    [DllImport("libX11.so.6")]
    private static extern unsafe int XGetWindowProperty(nint display, nint window, nint property, nint from, nint length, int deletes, nint type, out nint actual, out int format, out nint count, out nint left, nint** value);

    [DllImport("libX11.so.6")]
    private static extern unsafe int XFree(void* data);

    private readonly record struct Sides(int Left, int Top, int Right, int Bottom);
}
