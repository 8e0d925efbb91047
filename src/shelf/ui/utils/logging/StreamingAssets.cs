using System.Text;

namespace QaviFramework;

/// <summary>The read-only files that are delivered with the program.</summary>
public static class StreamingAssets
{
    // Delivered files don't change, so a listing holds for good.
    private static readonly Dictionary<string, HashSet<string>> s_listed = [];

    /// <summary>As ASCII; any other sign becomes "?".</summary>
    public static string ReadAllText(string filePath) => Encoding.ASCII.GetString(File.ReadAllBytes(PathOf(filePath)));

    public static bool Existed(string filePath) => GetFilesInDir(Path.GetDirectoryName(filePath) ?? "").Contains(Path.GetFileName(filePath));

    public static HashSet<string> GetFilesInDir(string dir)
    {
        if (!s_listed.TryGetValue(dir, out HashSet<string>? names))
        {
            string path = PathOf(dir);
            s_listed[dir] = names = Directory.Exists(path) ? [.. Directory.EnumerateFiles(path).Select(static f => Path.GetFileName(f))] : [];
        }

        return names;
    }

    /// <exception cref="ArgumentException">The path leads out of the program's folder.</exception>
    private static string PathOf(string relative)
    {
        string root = Path.TrimEndingDirectorySeparator(AppContext.BaseDirectory) + Path.DirectorySeparatorChar;
        string path = Path.GetFullPath(Path.Combine(root, relative));
        return (path + Path.DirectorySeparatorChar).StartsWith(root, StringComparison.Ordinal) ? path : throw new ArgumentException($"'{relative}' does not lie beside the program.");
    }
}
