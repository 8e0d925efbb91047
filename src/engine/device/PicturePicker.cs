using Raylib_cs;
using Tovan.Engine.Drawing;

namespace Tovan.Engine;

/// <summary>Lets the player choose a picture of their own: a file dropped on the window, else the newest of their picture folder.</summary>
public static class PicturePicker
{
    private static readonly string[] s_kinds = [".png", ".jpg", ".jpeg"];
    private static string? s_dropped;

    static PicturePicker() => FrameLoop.AddHook(FramePhase.FrameBegin, WatchDrops);

    /// <summary>Calls back in a later frame, with the file's path.</summary>
    /// <param name="none">Called when there is no picture.</param>
    public static void Pick(Action<string> picked, Action? none = null) => Answer(picked, none).Forget();

    private static async GameTask Answer(Action<string> picked, Action? none)
    {
        await GameTask.NextFrame();
        if ((s_dropped ?? NewestPicture()) is { } file)
        {
            s_dropped = null;
            picked(file);
        }
        else
        {
            none?.Invoke();
        }
    }

    private static string? NewestPicture()
    {
        string folder = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        return !Directory.Exists(folder) ? null
            : Directory.EnumerateFiles(folder).Where(IsPicture).MaxBy(File.GetLastWriteTimeUtc);
    }

    private static void WatchDrops()
    {
        if (Window.IsOpen && Raylib.IsFileDropped() && Raylib.GetDroppedFiles().FirstOrDefault(IsPicture) is { } file)
        {
            s_dropped = file;
        }
    }

    private static bool IsPicture(string file) => s_kinds.Contains(Path.GetExtension(file).ToLowerInvariant());
}
