using System.Text;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Stands for the server that brings new content: it offers the game's own files, with those of the folder of updates in their place.</summary>
internal sealed class ContentShelf(LocalServerOptions options)
{
    public const string Path = "/content/";

    /// <summary>What a browser may ask for.</summary>
    public const string Pages = "/Vantorra/";

    private readonly Lock _gate = new();
    private Dictionary<string, string> _bundles = [];
    private byte[] _manifest = [];

    /// <summary>The bytes of a file, or null when there is no such file.</summary>
    /// <remarks>Bundles lie below the platform's name, the lists below region and version as well. Here all of them are the same.</remarks>
    public byte[]? Find(string path)
    {
        string file = path[(path.LastIndexOf('/') + 1)..];
        if (path.StartsWith(Pages, StringComparison.Ordinal))
        {
            string page = System.IO.Path.Combine(options.ContentFolder ?? "", "pages", System.IO.Path.GetFileName(file));
            return File.Exists(page) ? File.ReadAllBytes(page) : null;
        }

        lock (_gate)
        {
            return System.IO.Path.GetExtension(file) switch
            {
                ".version" => DescribeNewest(),
                ".json" when _manifest.Length > 0 => _manifest,
                ".bundle" when _bundles.TryGetValue(file, out string? source) => File.ReadAllBytes(source),
                _ => null,
            };
        }
    }

    /// <summary>Looks at the folders anew, so that a changed file is offered at the next start of any game.</summary>
    private byte[] DescribeNewest()
    {
        string installed = options.ContentFolder ?? throw new IOException("The game's content is missing.");
        PackageManifest all = PackageManifest.Describe("1.0.0", installed, options.UpdatesFolder);
        string changes = PackageManifest.HashOf(PackageManifest.Describe("", options.UpdatesFolder).Write())[..8];
        bool hasUpdates = Directory.Exists(options.UpdatesFolder) && Directory.EnumerateFileSystemEntries(options.UpdatesFolder).Any();
        all = hasUpdates ? all with { Version = $"{all.Version}-{changes}" } : all;
        _manifest = all.Write();
        _bundles = all.Files.ToDictionary(static f => f.BundleName, f =>
            System.IO.Path.Combine(options.UpdatesFolder, f.Path) is var newer && File.Exists(newer) ? newer : System.IO.Path.Combine(installed, f.Path));
        return Encoding.UTF8.GetBytes($"{all.Version} {PackageManifest.HashOf(_manifest)}");
    }
}
