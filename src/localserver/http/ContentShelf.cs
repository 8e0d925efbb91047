using System.Text;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Stands for the server that brings new content: it offers what lies in the folder of updates, and the servers go by the same files.</summary>
internal sealed class ContentShelf
{
    public const string Path = "/content/";

    /// <summary>What a browser may ask for.</summary>
    public const string Pages = "/Vantorra/";

    private const string Version = "1.0.0";

    private readonly Lock _gate = new();
    private readonly string? _installed;
    private readonly string _updates;
    private PackageManifest _offer = new(Version, []);
    private Dictionary<string, string> _bundles = [];
    private string _seen = "";

    public ContentShelf(LocalServerOptions options)
    {
        _installed = options.ContentFolder;
        _updates = options.UpdatesFolder;
        Look();
    }

    /// <summary>Read from the installed files and from what is offered.</summary>
    public GameCatalogue Catalogue { get; private set; } = null!;

    /// <summary>The updates have changed, and the catalogue with them. Comes on any thread. Whoever cannot go by it throws.</summary>
    public Action<GameCatalogue>? Changed { get; set; }

    /// <summary>The bytes of a file, or null when there is no such file.</summary>
    /// <remarks>Bundles lie below the platform's name, the lists below region and version as well. Here all of them are the same.</remarks>
    public byte[]? Find(string path)
    {
        string file = path[(path.LastIndexOf('/') + 1)..];
        lock (_gate)
        {
            if (path.StartsWith(Pages, StringComparison.Ordinal))
            {
                return Catalogue.Files.Find("pages/" + file) is { } page ? File.ReadAllBytes(page) : null;
            }

            switch (System.IO.Path.GetExtension(file))
            {
                case ".version":
                    // At the start of a game, so that a change is there for whoever starts next.
                    Look();
                    return Encoding.UTF8.GetBytes($"{_offer.Version} {PackageManifest.HashOf(_offer.Write())}");
                case ".json":
                    return _offer.Write();
                case ".bundle" when _bundles.TryGetValue(file, out string? source):
                    return File.ReadAllBytes(source);
                default:
                    return null;
            }
        }
    }

    /// <summary>Offers what lies in the folder now. What the servers themselves cannot read, no player gets.</summary>
    private void Look()
    {
        (SortedDictionary<string, string> files, List<string> faults) = Sort();
        List<PackageFile> offered = [];
        foreach ((string path, string file) in files)
        {
            try
            {
                offered.Add(PackageManifest.Describe(path, File.ReadAllBytes(file)));
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                faults.Add($"{path}: {error.Message}");
            }
        }

        byte[] list = new PackageManifest("", [.. offered]).Write();
        string seen = PackageManifest.HashOf(list) + string.Concat(faults);
        if (seen == _seen)
        {
            return;
        }

        bool isFirst = _seen.Length == 0;
        _seen = seen;
        foreach (string fault in faults)
        {
            Log.Error($"Of the updates, this file is left out: {fault}.");
        }

        Dictionary<string, string> sources = offered.ToDictionary(static f => f.Path, f => files[f.Path]);
        GameCatalogue installed = new(new ContentFiles(_installed));
        try
        {
            Catalogue = offered.Count == 0 ? installed : Prove(new GameCatalogue(new ContentFiles(_installed, sources)), installed);
            Changed?.Invoke(Catalogue);
        }
        catch (Exception error) when (offered.Count > 0)
        {
            Log.Error($"The updates are not offered, since the servers cannot go by them: {error.Message}");
            offered.Clear();
            Catalogue = installed;
            Changed?.Invoke(installed);
        }

        _offer = new PackageManifest(offered.Count == 0 ? Version : $"{Version}-{PackageManifest.HashOf(list)[..8]}", [.. offered]);
        _bundles = offered.ToDictionary(static f => f.BundleName, f => sources[f.Path]);
        if (!isFirst)
        {
            Log.Info($"The servers go by the content {_offer.Version}, with {offered.Count} files of updates.");
        }
    }

    private static GameCatalogue Prove(GameCatalogue fresh, GameCatalogue installed)
    {
        fresh.ReadAll();
        ContentCheck.Run(fresh, installed);
        return fresh;
    }

    /// <summary>What a game could take, and why it could not take the rest.</summary>
    private (SortedDictionary<string, string> Files, List<string> Faults) Sort()
    {
        SortedDictionary<string, string> files = new ContentFiles(_updates).In();
        List<string> faults = [];
        if (files.Count == 0)
        {
            return (files, faults);
        }

        // A disk that does not tell "Road" from "road" has one file for both, so a game would refuse the whole list.
        Dictionary<string, string> names = new(StringComparer.OrdinalIgnoreCase);
        foreach (string path in new ContentFiles(_installed).In().Keys)
        {
            names[path] = path;
        }

        foreach ((string path, string file) in files.ToArray())
        {
            string? fault = PackageManifest.FindFault(path, new FileInfo(file).Length)
                ?? (names.TryAdd(path, path) || names[path] == path ? null : $"there is '{names[path]}' already, which differs in capital letters only");
            if (fault is not null)
            {
                files.Remove(path);
                faults.Add($"{path}: {fault}");
            }
        }

        return (files, faults);
    }
}
