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

    /// <summary>That of the main screen, where a first start belongs. None where no desktop has windows to move.</summary>
    public static unsafe Desk? Find()
    {
        Sides free;
        if (!(OperatingSystem.IsWindows() ? SystemParametersInfoW(GetWorkArea, 0, &free, 0) != 0 : OperatingSystem.IsLinux() && AskDesktop(&free)))
        {
            return null;
        }

        // X names one area for all screens together.
        const int main = 0;
        Vector2 corner = Raylib.GetMonitorPosition(main);
        int x = Math.Max(free.Left, (int)corner.X);
        int y = Math.Max(free.Top, (int)corner.Y);
        int width = Math.Min(free.Right, (int)corner.X + Raylib.GetMonitorWidth(main)) - x;
        int height = Math.Min(free.Bottom, (int)corner.Y + Raylib.GetMonitorHeight(main)) - y;
        return width > 0 && height > 0 ? new Desk(x, y, width, height, Math.Max(1, Raylib.GetWindowScaleDPI().Y)) : null;
    }

    private static unsafe bool AskDesktop(Sides* free)
    {
        nint[] area = Screen.Read(XDefaultRootWindow(Screen.Display), "_NET_WORKAREA", Cardinal);
        if (area.Length < 4)
        {
            return false;
        }

        *free = new Sides((int)area[0], (int)area[1], (int)(area[0] + area[2]), (int)(area[1] + area[3]));
        return true;
    }

    private const uint GetWorkArea = 0x30;
    private const nint Cardinal = 6;

    [DllImport("user32")]
    private static extern unsafe int SystemParametersInfoW(uint action, uint number, Sides* area, uint how);

    [DllImport("libX11.so.6")]
    private static extern nint XDefaultRootWindow(nint display);

    private readonly record struct Sides(int Left, int Top, int Right, int Bottom);
}
