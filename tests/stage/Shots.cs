using Tovan.Engine.Drawing;

namespace Tovan.Stage;

/// <summary>Pictures on the way: <c>--shots "240:a.png 300:b.png"</c> saves the frames with these numbers.</summary>
public static class Shots
{
    private static (int Frame, string File)[] s_wanted = [];

    /// <summary>From 0 on.</summary>
    public static int Frame { get; private set; }

    public static bool HasAny => s_wanted.Length > 0;

    /// <summary>This frame is seen, or one of the few after it that some effects mix with it.</summary>
    public static bool IsNear => s_wanted.Any(static s => Frame > s.Frame - 4 && Frame <= s.Frame);

    /// <exception cref="FormatException">A piece is not "number:file".</exception>
    public static void Read(string wanted) => s_wanted = [.. wanted.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static piece =>
        piece.Split(':', 2) is [var frame, var file] ? (int.Parse(frame), Path.GetFullPath(file)) : throw new FormatException($"'{piece}' is not like 240:a.png."))];

    public static void Take(int frame)
    {
        Frame = frame;
        foreach ((_, string file) in s_wanted.Where(s => s.Frame == frame))
        {
            Window.SavePicture(file);
        }
    }
}
