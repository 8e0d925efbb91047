using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tovan.Engine.Drawing;

/// <summary>A box of the desktop's own, for what the player must know when there is no picture to say it in.</summary>
public static class Notice
{
    private const uint ErrorSign = 0x10;

    private static readonly string[][] s_linuxBoxes = [["zenity", "--error", "--no-markup", "--title={0}", "--text={1}"], ["kdialog", "--title", "{0}", "--error", "{1}"], ["xmessage", "-center", "{1}"]];

    /// <summary>Waits until he has read it.</summary>
    public static void Show(string title, string text)
    {
        if (OperatingSystem.IsWindows())
        {
            _ = MessageBoxW(0, text, title, ErrorSign);
            return;
        }

        Console.Error.WriteLine(text);
        if (!OperatingSystem.IsLinux() || !Screen.IsThere)
        {
            return;
        }

        foreach (string[] box in s_linuxBoxes)
        {
            try
            {
                using Process shown = Process.Start(new ProcessStartInfo(box[0], box[1..].Select(word => string.Format(word, title, text))))!;
                shown.WaitForExit();
                return;
            }
            catch (System.ComponentModel.Win32Exception)
            {
                // This desktop has another kind.
            }
        }
    }

    [DllImport("user32", CharSet = CharSet.Unicode)]
    private static extern int MessageBoxW(nint owner, string text, string title, uint kind);
}
