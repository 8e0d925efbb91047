using System.Collections.Concurrent;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>The list of files that came with the application. It is read off the files themselves, so it cannot be out of date.</summary>
public static class StreamingAssetsHelper
{
    /// <summary>By content folder.</summary>
    private static readonly ConcurrentDictionary<string, HashSet<string>> _cacheData = new();

    /// <summary>The first question hashes some 7 MB, so it should come from another thread than the game's.</summary>
    public static bool FileExists(string packageName, string fileName) =>
        Assets.ContentFolder is { } folder && _cacheData.GetOrAdd(folder, ListBundles).Contains(fileName);

    private static HashSet<string> ListBundles(string folder) => [.. PackageManifest.Describe("", folder).Files.Select(static file => file.BundleName)];
}
