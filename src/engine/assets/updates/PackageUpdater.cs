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
    private readonly string _refusedFile;
    private readonly string _trialFile;
    private readonly PackageTrial _trial;

    /// <summary>Of the list of files that the server offers.</summary>
    private string _newestHash = "";

    /// <summary>Of the last one that the game could not run with.</summary>
    private string _refusedHash = "";
    private PackageManifest? _wanted;

    /// <summary>Only what did not come with the program.</summary>
    private PackageManifest _inUse;

    public PackageUpdater(AssetPackage package, IRemoteServices remote, IQueryServices installed, IAssetLogger log)
    {
        _package = package;
        _remote = remote;
        _installed = installed;
        _log = log;
        _folder = FolderOf(package.Name);
        _manifestFile = ManifestIn(_folder);
        _refusedFile = Path.Combine(_folder, $"{App.Version}.refused");
        _trialFile = TrialIn(_folder);
        _trial = new PackageTrial(_trialFile);
        _inUse = new PackageManifest(package.Store.InstalledVersion, []);

        // Where nothing can be written, it is at least known until the game closes.
        _refusedHash = package.Updater?._refusedHash ?? "";
        package.Updater = this;
    }

    /// <summary>Tells which files are worth a download.</summary>
    public Func<PackageFile, bool> IsOfUse { get; init; } = static _ => true;

    /// <summary>Gives the reason why an update that is here whole must not be used, or null.</summary>
    public Func<ContentFiles, string?> FindFault { get; init; } = static _ => null;

    /// <summary>An update was set aside since this object is there, and the player has not heard of it yet.</summary>
    public bool HasSetAside { get; private set; }

    public static string FolderOf(string package) => Path.Combine(DataFolder.Path, "packages", package);

    /// <summary>The files of the update in use, before there is a package. None without one, and when the game did not get far with it.</summary>
    /// <param name="isProven">Whoever asks knows that it works.</param>
    public static ContentFiles? FindLast(string folder, bool isProven)
    {
        string manifest = ManifestIn(folder);
        PackageTrial trial = new(TrialIn(folder));
        if (!File.Exists(manifest) || (!isProven && trial.FindFailed() is not null))
        {
            return null;
        }

        if (!isProven)
        {
            trial.Continue();
        }

        return FilesOf(PackageManifest.Read(File.ReadAllBytes(manifest)), folder);
    }

    /// <summary>Takes the last complete update into use, unless the game did not get far with it. False when there is no content at all.</summary>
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
            if (_refusedHash.Length == 0 && File.Exists(_refusedFile))
            {
                _refusedHash = File.ReadAllText(_refusedFile);
            }

            PackageManifest? last = await GameTask.InBackground(ReadLast);
            if (last is null)
            {
                _trial.End();
            }
            else if (_trial.FindFailed() is { } failed)
            {
                Refuse(failed, $"The game did not reach the hall with the update {last.Version}. It is set aside, the installed content is used.");
                File.Delete(_manifestFile);
                _trial.End();
            }
            else
            {
                _trial.Continue();
                Use(last);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A full disk must not keep anybody from playing.
            _log.Error($"The folder of updates cannot be used, the installed content is: {error.Message}");
        }

        return true;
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

    /// <summary>Fetches the list of files of a version. Nothing changes yet. One that can never be used is remembered, so that the game asks for it only once.</summary>
    public async GameTask<bool> UpdateManifestAsync(string? version, double timeoutSeconds)
    {
        if (version is not null && _newestHash == _refusedHash)
        {
            // It would only fail again.
            _wanted = _inUse;
            return true;
        }

        byte[]? answer = version is null ? null : await Fetch($"{_package.Name}_{version}.json", timeoutSeconds);
        if (answer is null)
        {
            return false;
        }

        if (PackageManifest.HashOf(answer) != _newestHash)
        {
            _log.Error("The list of files is not the one that was announced.");
            return false;
        }

        try
        {
            _wanted = await GameTask.InBackground(() => Read(answer));
            return true;
        }
        catch (FormatException error)
        {
            Refuse(_newestHash, $"The update {version} is refused: {error.Message}.");
            return false;
        }
    }

    /// <summary>For all that the new list of files names and that is not here yet.</summary>
    public PackageDownloader CreateDownloader(int atOnce, int retries, double timeoutSeconds)
    {
        PackageManifest wanted = _wanted ?? throw new InvalidOperationException("There is no list of files yet.");
        PackageFile[] missing = [.. wanted.Files.AsParallel().AsOrdered().Where(f => !_inUse.Files.Contains(f) && !IsWhole(f))];
        if (missing.Length == 0)
        {
            Install(wanted);
        }

        return new PackageDownloader(missing, _remote, PathOf, () => Install(wanted)) { AtOnce = atOnce, Retries = retries, TimeoutSeconds = timeoutSeconds };
    }

    /// <summary>For an update that came whole and yet cannot be played: the installed files serve again, until the server offers another one. One that was damaged on this machine comes anew instead. False when there is no update in use.</summary>
    public bool SetAside()
    {
        if (_inUse.Files.Length == 0)
        {
            return false;
        }

        string news = $"The update {_inUse.Version} is set aside, the installed content is used.";
        if (Array.TrueForAll(_inUse.Files, IsWhole))
        {
            Refuse(_newestHash, news);
        }
        else
        {
            _log.Error(news);
        }

        Install(new PackageManifest(_package.Store.InstalledVersion, []));
        return true;
    }

    /// <summary>The game has come so far that the player can do without help: from now on the update in use counts as good.</summary>
    public void Prove() => _trial.End();

    /// <summary>Deletes downloads that the version in use does not name.</summary>
    public async GameTask ClearUnusedAsync()
    {
        HashSet<string> kept = [.. _inUse.Files.Select(PathOf)];
        await GameTask.InBackground(() =>
        {
            foreach (string file in Directory.EnumerateFiles(_folder, "*.bundle*").Where(f => !kept.Contains(f)).ToArray())
            {
                File.Delete(file);
            }

            return true;
        });
    }

    private static string ManifestIn(string folder) => Path.Combine(folder, $"{App.Version}.json");

    private static string TrialIn(string folder) => Path.Combine(folder, $"{App.Version}.trying");

    private static ContentFiles FilesOf(PackageManifest update, string folder) => new(null, update.Files.ToDictionary(static f => f.Path, f => Path.Combine(folder, f.BundleName)));

    private string PathOf(PackageFile file) => Path.Combine(_folder, file.BundleName);

    /// <summary>An interrupted download or a bad disk may have left something else under the name.</summary>
    private bool IsWhole(PackageFile file)
    {
        try
        {
            string path = PathOf(file);
            return File.Exists(path) && PackageManifest.HashOf(File.ReadAllBytes(path)) == file.Hash;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>The list that the server announced, without what came with the program: that needs no download and no remembering, and may change with it.</summary>
    private PackageManifest Read(byte[] answer)
    {
        PackageManifest all = PackageManifest.Read(answer);
        return all with { Files = Array.FindAll(all.Files, f => IsOfUse(f) && !_installed.Query(_package.Name, f.BundleName, f.Hash)) };
    }

    private void Install(PackageManifest update)
    {
        bool hasSameFiles = update.Files.SequenceEqual(_inUse.Files);
        if (hasSameFiles && update.Version == _inUse.Version)
        {
            return;
        }

        if (update.Files.Length == 0)
        {
            _trial.End();
        }
        else if (!hasSameFiles)
        {
            if (FindFault(FilesOf(update, _folder)) is { } fault)
            {
                Refuse(_newestHash, $"The update {update.Version} is refused: {fault}.");
                return;
            }

            _trial.Begin(_newestHash);
        }

        // On a full disk it counts for this session, and the next start finds all files here.
        Use(update);
        SafeFile.Try(() => SafeFile.Write(_manifestFile, update.Write(), isOnDisk: true));
    }

    /// <summary>Until the server offers another one.</summary>
    private void Refuse(string update, string reason)
    {
        _log.Error(reason);
        HasSetAside = true;
        _refusedHash = update;
        SafeFile.TryWrite(_refusedFile, update);
    }

    private void Use(PackageManifest update)
    {
        _inUse = update;
        _package.Store.Use(update.Version, update.Files.ToDictionary(static f => f.Path, PathOf));
    }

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
            PackageFile[] damaged = [.. last.Files.AsParallel().Where(f => !IsWhole(f))];
            foreach (PackageFile file in damaged)
            {
                File.Delete(PathOf(file));
            }

            return damaged.Length == 0 ? last : throw new FormatException($"{damaged.Length} files are damaged");
        }
        catch (FormatException error)
        {
            File.Delete(_manifestFile);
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
