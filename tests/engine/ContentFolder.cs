/*
 * Writes the given files into a new temporary folder, makes it the content folder and collects log
 * lines above Info until disposal. Hold it in a using statement, as Dispose gives back the earlier
 * folder and deletes this one.
 */
namespace Tovan.Engine.Tests;

/// <summary>A content folder of a test's own, and what the log said meanwhile.</summary>
internal sealed class ContentFolder : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("content").FullName;
    /// <summary>
    /// Field initialisers run before the constructor's body, so this is read before UseFolder
    /// changes it.
    /// </summary>
    private readonly string? _before = Assets.ContentFolder;

    public ContentFolder(params (string File, string Text)[] files)
    {
        FrameLoop.Reset();
        foreach ((string file, string text) in files)
        {
            string path = Path.Combine(_folder, file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }

        Assets.UseFolder(_folder);
        Log.Written += Listen;
    }

    /// <summary>Warnings and worse.</summary>
    public List<string> Complaints { get; } = [];

    public void Dispose()
    {
        Log.Written -= Listen;
        // The assets are turned away from the folder before it is deleted.
        Assets.UseFolder(_before);
        Directory.Delete(_folder, recursive: true);
    }

    private void Listen(LogLevel level, string text, string? stack)
    {
        if (level != LogLevel.Info)
        {
            Complaints.Add(text);
        }
    }
}
