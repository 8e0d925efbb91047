using System.Text;

namespace Tovan.Engine;

/// <summary>Brings a package up to date from a server. The installed files are never touched: newer ones lie in the data folder and count only once all of them are there and whole.</summary>
public sealed class PackageUpdater
{
    private readonly AssetPackage _package;
    private readonly IRemoteServices _remote;
    private readonly IQueryServices _installed;
    private readonly IAssetLogger _log;
    private readonly string _folder;

    // Another release of the program comes with other content, which an old update must not cover.
    private readonly string _manifestFile;
    private string _newestHash = "";
    private PackageManifest? _wanted;

    public PackageUpdater(AssetPackage package, IRemoteServices remote, IQueryServices installed, IAssetLogger log)
    {
        _package = package;
        _remote = remote;
        _installed = installed;
        _log = log;
        _folder = Path.Combine(DataFolder.Path, "packages", package.Name);
        _manifestFile = Path.Combine(_folder, $"{App.Version}.json");
    }

    /// <summary>Takes the last complete update into use. False when there is no content at all, or no room for updates.</summary>
    public async GameTask<bool> InitializeAsync()
    {
        if (Assets.ContentFolder is null)
        {
            _log.Error("The game's content is missing.");
            return false;
        }

        try
        {
            Directory.CreateDirectory(_folder);
            if (await GameTask.InBackground(ReadLast) is { } last)
            {
                Use(last);
            }

            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            _log.Error($"The folder of updates cannot be used: {error.Message}");
            return false;
        }
    }

    /// <summary>The newest version on the server, or null.</summary>
    public async GameTask<string?> RequestVersionAsync(double timeoutSeconds)
    {
        byte[]? answer = await Fetch($"{_package.Name}.version", timeoutSeconds, $"?t={DateTimeOffset.UtcNow.ToUnixTimeMilliseconds()}");
        string[] words = answer is { Length: < 1024 } ? Encoding.UTF8.GetString(answer).Split(' ', StringSplitOptions.TrimEntries) : [];
        if (words.Length != 2 || !PackageManifest.IsVersion(words[0]) || !PackageManifest.IsHash(words[1]))
        {
            _log.Error(answer is null ? "The content server does not answer." : "The content server's answer is no version.");
            return null;
        }

        _newestHash = words[1];
        return words[0];
    }

    /// <summary>Fetches the list of files of a version. Nothing changes yet.</summary>
    public async GameTask<bool> UpdateManifestAsync(string? version, double timeoutSeconds)
    {
        byte[]? answer = version is null ? null : await Fetch($"{_package.Name}_{version}.json", timeoutSeconds);
        if (answer is null)
        {
            return false;
        }

        try
        {
            _wanted = PackageManifest.HashOf(answer) == _newestHash ? PackageManifest.Read(answer) : throw new FormatException("the list of files is damaged");
            return true;
        }
        catch (FormatException error)
        {
            _log.Error($"The update is refused: {error.Message}.");
            return false;
        }
    }

    /// <summary>For all that the new list of files names and that is not here yet.</summary>
    public PackageDownloader CreateDownloader(int atOnce, int retries, double timeoutSeconds)
    {
        PackageManifest wanted = _wanted ?? throw new InvalidOperationException("There is no list of files yet.");
        PackageFile[] missing = [.. wanted.Files.Where(f => !IsInstalled(f) && !File.Exists(PathOf(f)))];
        if (missing.Length == 0)
        {
            Install(wanted);
        }

        return new PackageDownloader(missing, _remote, PathOf, () => Install(wanted)) { AtOnce = atOnce, Retries = retries, TimeoutSeconds = timeoutSeconds };
    }

    /// <summary>Deletes downloads that the version in use does not name.</summary>
    public async GameTask ClearUnusedAsync()
    {
        HashSet<string> kept = [_manifestFile, .. (_wanted?.Files ?? []).Select(PathOf)];
        await GameTask.InBackground(() =>
        {
            foreach (string file in Directory.EnumerateFiles(_folder).Where(f => !kept.Contains(f)).ToArray())
            {
                File.Delete(file);
            }

            return true;
        });
    }

    private string PathOf(PackageFile file) => Path.Combine(_folder, file.BundleName);

    private bool IsInstalled(PackageFile file) => _installed.Query(_package.Name, file.BundleName, file.Hash);

    private void Install(PackageManifest manifest)
    {
        // What came with the program needs no remembering, and may change with it.
        PackageManifest update = manifest with { Files = [.. manifest.Files.Where(f => !IsInstalled(f))] };
        SafeFile.Write(_manifestFile, Encoding.UTF8.GetString(update.Write()));
        Use(update);
    }

    private void Use(PackageManifest update) =>
        _package.Store.Use(update.Version, update.Files.ToDictionary(static f => f.Path, PathOf));

    /// <summary>Files may have rotted or been changed since. Half an update would not fit together, so then none of it counts.</summary>
    private PackageManifest? ReadLast()
    {
        if (!File.Exists(_manifestFile))
        {
            return null;
        }

        try
        {
            PackageManifest last = PackageManifest.Read(File.ReadAllBytes(_manifestFile));
            PackageFile[] damaged = [.. last.Files.AsParallel().Where(f => !File.Exists(PathOf(f)) || PackageManifest.HashOf(File.ReadAllBytes(PathOf(f))) != f.Hash)];
            foreach (PackageFile file in damaged)
            {
                File.Delete(PathOf(file));
            }

            return damaged.Length == 0 ? last : throw new FormatException($"{damaged.Length} files are damaged");
        }
        catch (FormatException error)
        {
            _log.Error($"The last update is left out, the installed content is used: {error.Message}.");
            return null;
        }
    }

    private async GameTask<byte[]?> Fetch(string file, double timeoutSeconds, string question = "")
    {
        foreach (string address in (string[])[_remote.GetRemoteMainURL(file), _remote.GetRemoteFallbackURL(file)])
        {
            WebRequest request = WebRequest.Get(address + question);
            request.TimeoutSeconds = timeoutSeconds;
            await request;
            if (request.IsSuccess)
            {
                return request.Data;
            }

            _log.Error($"{address}: {request.Error}");
        }

        return null;
    }
}
