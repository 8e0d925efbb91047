using Tovan.Engine;

namespace Tovan.Tests;

/// <summary>A content folder of a test's own, in use until it is disposed.</summary>
public sealed class ContentFolder : IDisposable
{
    private readonly string? _usual = Assets.ContentFolder;
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("vantorra-content");

    public ContentFolder(params ReadOnlySpan<(string Path, string Text)> files)
    {
        foreach ((string path, string text) in files)
        {
            string full = Path.Combine(_folder.FullName, path);
            Directory.CreateDirectory(Path.GetDirectoryName(full)!);
            File.WriteAllText(full, text);
        }

        Assets.UseFolder(_folder.FullName);
    }

    public void Dispose()
    {
        Assets.UseFolder(_usual);
        _folder.Delete(recursive: true);
    }
}
