namespace Tovan.Engine;

/// <summary>Which file on disk stands for each path of the content: that of an update, else the installed one. It never changes once it is made, so any thread may ask.</summary>
public sealed class ContentFiles
{
    private readonly string? _folder;
    private readonly IReadOnlyDictionary<string, string> _updates;

    /// <param name="folder">The installed content; none when there is none.</param>
    /// <param name="updates">Path below the content folder → the file on disk.</param>
    public ContentFiles(string? folder, IReadOnlyDictionary<string, string>? updates = null)
    {
        _folder = Directory.Exists(folder) ? folder : null;
        _updates = updates ?? new Dictionary<string, string>();
    }

    public bool IsUpdated(string path) => _updates.ContainsKey(path);

    /// <summary>None when there is no such file.</summary>
    public string? Find(string path) =>
        _updates.TryGetValue(path, out string? newer) ? newer
        : _folder is not null && Path.Combine(_folder, path) is var installed && File.Exists(installed) ? installed
        : null;

    /// <summary>All files below a folder of the content, or below the whole of it, with the files on disk by their paths.</summary>
    public SortedDictionary<string, string> In(string folder = "")
    {
        SortedDictionary<string, string> files = new(StringComparer.Ordinal);
        string root = Path.Combine(_folder ?? "", folder);
        foreach (string file in _folder is not null && Directory.Exists(root) ? Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories) : [])
        {
            files[Path.GetRelativePath(_folder!, file).Replace('\\', '/')] = file;
        }

        foreach ((string path, string file) in _updates)
        {
            if (folder.Length == 0 || path.StartsWith(folder + "/", StringComparison.Ordinal))
            {
                files[path] = file;
            }
        }

        return files;
    }

    internal bool HasSame(IReadOnlyDictionary<string, string> updates) => _updates.Count == updates.Count && updates.All(u => _updates.TryGetValue(u.Key, out string? file) && file == u.Value);
}
