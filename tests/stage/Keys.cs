using Raylib_cs;
using Tovan.Engine;
using Tovan.Engine.Drawing;

namespace Tovan.Stage;

/// <summary>Held and pressed keys by name ("w", "space", "left"): from the keyboard and from the script that <c>--keys</c> gives.</summary>
public static class Keys
{
    private static readonly List<(string Key, int From, int To)> s_script = [];

    /// <summary>The stage's own count of frames, from 0.</summary>
    internal static int Frame { get; set; }

    public static bool IsHeld(string key) =>
        s_script.Any(s => s.Key == key && Frame >= s.From && Frame <= s.To) || (Window.IsOpen && Raylib.IsKeyDown(Code(key)));

    /// <summary>True in the frame in which it went down.</summary>
    public static bool IsPressed(string key) =>
        s_script.Any(s => s.Key == key && Frame == s.From) || (Window.IsOpen && Raylib.IsKeyPressed(Code(key)));

    /// <summary>"w@10-200 space@60": the frames through which a key is held; without frames, always.</summary>
    internal static void ReadScript(string script)
    {
        foreach (string part in script.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] pieces = part.Split('@', '-');
            int from = pieces.Length > 1 ? int.Parse(pieces[1]) : 0;
            int to = pieces.Length > 2 ? int.Parse(pieces[2]) : pieces.Length > 1 ? from : int.MaxValue;
            s_script.Add((pieces[0].ToLowerInvariant(), from, to));
        }
    }

    private static KeyboardKey Code(string key) =>
        Enum.TryParse(key, ignoreCase: true, out KeyboardKey code) ? code : throw new ArgumentException($"There is no key '{key}'.");
}
