using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tovan.Engine.Drawing;

/// <summary>Keeps the desktop from darkening the screen while somebody plays: keys and mouse are signs of life to it, a gamepad is none.</summary>
internal static class ScreenSaver
{
    /// <summary>No desktop waits for less than a minute.</summary>
    private const double SecondsBetweenSigns = 20;

    private const uint DisplayAndSystem = 3;

    private static double s_nextSign;
    private static Task s_session = Task.CompletedTask;
    private static bool s_isHeld;

    /// <summary>Each frame.</summary>
    public static void HoldBack()
    {
        if (Clock.RealTime < s_nextSign)
        {
            return;
        }

        s_nextSign = Clock.RealTime + SecondsBetweenSigns;
        bool isPlayed = Device.KeepsScreenOn && Window.HasFocus && !Raylib.IsWindowMinimized();
        if (isPlayed && OperatingSystem.IsWindows())
        {
            _ = SetThreadExecutionState(DisplayAndSystem);
        }

        if (OperatingSystem.IsLinux())
        {
            if (isPlayed)
            {
                _ = XResetScreenSaver(Screen.Display);
                _ = XFlush(Screen.Display);
            }

            // Desktops on Wayland go by this alone. The bus may take its time to answer.
            if (isPlayed != s_isHeld)
            {
                s_isHeld = isPlayed;
                s_session = s_session.ContinueWith(_ => SessionBus.KeepScreenOn(isPlayed), TaskScheduler.Default);
            }
        }
    }

    [DllImport("kernel32")]
    private static extern uint SetThreadExecutionState(uint needed);

    [DllImport("libX11.so.6")]
    private static extern int XResetScreenSaver(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XFlush(nint display);
}
