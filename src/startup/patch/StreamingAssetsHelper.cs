using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>The list of files that came with the application. It is read off the files themselves, so it cannot be out of date.</summary>
public static class StreamingAssetsHelper
{
    // Some 7 MB are hashed for it, so the first question should come from another thread than the game's.
    private static readonly Lazy<HashSet<string>> _cacheData = new(static () =>
        Assets.ContentFolder is { } folder ? [.. PackageManifest.Describe("", folder).Files.Select(static f => f.BundleName)] : []);

    public static bool FileExists(string packageName, string fileName) => _cacheData.Value.Contains(fileName);
}
