using Raylib_cs;
using Tovan.Engine.Drawing;

namespace Tovan.Engine;

/// <summary>The system's clipboard; without a window, one of our own.</summary>
public static class Clipboard
{
    private static string s_text = "";

    public static string Text
    {
        get => Window.IsOpen ? Raylib.GetClipboardText_() : s_text;
        set
        {
            s_text = value;
            if (Window.IsOpen)
            {
                Raylib.SetClipboardText(value);
            }
        }
    }
}
