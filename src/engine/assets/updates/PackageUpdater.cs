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

    /// <summary>What is in use, and what last proved itself.</summary>
    private readonly string _useFile, _goodFile;
    private readonly string _refusedFile;

    /// <summary>Of the list of files that the server offers.</summary>
    private string _newestOffer = "";

    /// <summary>Those that the game could not run with, or the player does not want.</summary>
    private readonly HashSet<string> _refused;
    private KeptUpdate? _wanted;
    private KeptUpdate _inUse;

    public PackageUpdater(AssetPackage package, IRemoteServices remote, IQueryServices installed, IAssetLogger log)
    {
        _package = package;
        _remote = remote;
        _installed = installed;
        _log = log;
        _folder = FolderOf(package.Name);
        _useFile = UseFileIn(_folder);
        _goodFile = Path.Combine(_folder, $"{Release.Name}.good");
        _refusedFile = Path.Combine(_folder, $"{Release.Name}.refused");
        Trial = new PackageTrial(TrialFileIn(_folder)) { Proved = KeepAsGood };
        _inUse = Nothing;

        // Where nothing can be written, it is at least known until the game closes.
        _refused = package.Updater?._refused ?? [];
        package.Updater = this;
    }

    /// <summary>Chooses what is worth a download from all that is offered. It can fetch a file to find out.</summary>
    public Func<PackageFile[], Func<PackageFile, GameTask<byte[]?>>, GameTask<PackageFile[]>> Choose { get; init; } = static (files, _) => GameTask.FromResult(files);

    /// <summary>Gives the reason why an update that is here whole must not be used, or null.</summary>
    public Func<ContentFiles, string?> FindFault { get; init; } = static _ => null;

    /// <summary>The update in use has proved itself.</summary>
    public Action<ContentFiles> Proved { get; init; } = static _ => { };

    /// <summary>An update was set aside since this object is there, and the player has not heard of it yet.</summary>
    public bool HasSetAside { get; private set; }

    /// <summary>The last visits with the update have ended badly: the player must say whether he wants to keep it.</summary>
    public bool HasDoubts { get; private set; }

    /// <summary>Of the update in use.</summary>
    public PackageTrial Trial { get; }

    private KeptUpdate Nothing => new("", new PackageManifest(_package.Store.InstalledVersion, []));

    public static string FolderOf(string package) => Path.Combine(DataFolder.Path, "packages", package);

    /// <summary>The files of the update in use, before there is a package. None without one, and while the player must be asked about it.</summary>
    /// <param name="isProven">Whoever asks knows that it works.</param>
    public static ContentFiles? FindLast(string folder, bool isProven)
    {
        PackageTrial trial = new(TrialFileIn(folder));
        if (KeptUpdate.Read(UseFileIn(folder)) is not { } last || (!isProven && trial.IsDoubted))
        {
            return null;
        }

        if (!isProven)
        {
            trial.Continue();
        }

        return FilesOf(last, folder);
    }

    /// <summary>Takes the last complete update into use, unless the player must be asked about it first. False when there is no content at all.</summary>
    public async GameTask<bool> InitializeAsync()
    {
        if (Assets.ContentFolder is null)
        {
            _log.Error("The game's content is missing.");
            return false;
        }

        try
        {
            PrivateStorage.CreateFolder(_folder);
            _refused.UnionWith(File.Exists(_refusedFile) ? File.ReadAllLines(_refusedFile) : []);
            KeptUpdate? last = await GameTask.InBackground(() => ReadWhole(_useFile));
            if (last is null)
            {
                Trial.End();
            }
            else if (Trial.IsDoubted)
            {
                _inUse = last;
                HasDoubts = true;
            }
            else
            {
                Trial.Continue();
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

    /// <summary>What the player wants after all. The package begins anew after this.</summary>
    public void Settle(bool isKept)
    {
        HasDoubts = false;
        if (isKept)
        {
            Trial.Forgive();
        }
        else
        {
            Refuse(_inUse.Offer, $"The player does without the update {_inUse.Manifest.Version}.");
            HasSetAside = false;
            FallBack();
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

        _newestOffer = words[1];
        return words[0];
    }

    /// <summary>Fetches the list of files of a version. Nothing changes yet. One that can never be used is remembered, so that the game asks for it only once.</summary>
    public async GameTask<bool> UpdateManifestAsync(string? version, double timeoutSeconds)
    {
        if (version is not null && _refused.Contains(_newestOffer))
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

        if (PackageManifest.HashOf(answer) != _newestOffer)
        {
            _log.Error("The list of files is not the one that was announced.");
            return false;
        }

        try
        {
            PackageManifest offered = await GameTask.InBackground(() => Read(answer));
            _wanted = new KeptUpdate(_newestOffer, offered with { Files = await Choose(offered.Files, file => FetchFile(file, timeoutSeconds)) });
            return true;
        }
        catch (FormatException error)
        {
            Refuse(_newestOffer, $"The update {version} is refused: {error.Message}.");
            return false;
        }
    }

    /// <summary>For all that the new list of files names and that is not here yet.</summary>
    public PackageDownloader CreateDownloader(int atOnce, int retries, double timeoutSeconds)
    {
        KeptUpdate wanted = _wanted ?? throw new InvalidOperationException("There is no list of files yet.");
        PackageFile[] missing = [.. wanted.Manifest.Files.AsParallel().AsOrdered().Where(f => !_inUse.Manifest.Files.Contains(f) && !IsWhole(f))];
        if (missing.Length == 0)
        {
            Install(wanted);
        }

        return new PackageDownloader(missing, _remote, PathOf, () => Install(wanted)) { AtOnce = atOnce, Retries = retries, TimeoutSeconds = timeoutSeconds };
    }

    /// <summary>For an update that came whole and yet cannot be played: the last good one serves again, until the server offers another. One that was damaged on this machine comes anew instead. False when there is no update in use.</summary>
    public bool SetAside()
    {
        if (_inUse.Manifest.Files.Length == 0)
        {
            return false;
        }

        string news = $"The update {_inUse.Manifest.Version} is set aside.";
        if (Array.TrueForAll(_inUse.Manifest.Files, IsWhole))
        {
            Refuse(_inUse.Offer, news);
        }
        else
        {
            _log.Error(news);
        }

        FallBack();
        return true;
    }

    /// <summary>Deletes downloads that the version in use does not name.</summary>
    public async GameTask ClearUnusedAsync()
    {
        await GameTask.InBackground(() =>
        {
            HashSet<string> kept = [_useFile, _goodFile, _refusedFile, TrialFileIn(_folder), .. _inUse.Manifest.Files.Select(PathOf), .. ReadWhole(_goodFile)?.Manifest.Files.Select(PathOf) ?? []];
            foreach (string file in Directory.EnumerateFiles(_folder).Where(f => !kept.Contains(f)).ToArray())
            {
                File.Delete(file);
            }

            return true;
        });
    }

    // Another release of the program comes with other content, which an old update must not cover.
    private static string UseFileIn(string folder) => Path.Combine(folder, $"{Release.Name}.update");

    private static string TrialFileIn(string folder) => Path.Combine(folder, $"{Release.Name}.visits");

    private static ContentFiles FilesOf(KeptUpdate update, string folder) => new(null, update.Manifest.Files.ToDictionary(static f => f.Path, f => Path.Combine(folder, f.BundleName)));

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
        return all with { Files = Array.FindAll(all.Files, f => !_installed.Query(_package.Name, f.BundleName, f.Hash)) };
    }

    private void Install(KeptUpdate update)
    {
        PackageFile[] files = update.Manifest.Files;
        bool hasSameFiles = files.SequenceEqual(_inUse.Manifest.Files);
        if (hasSameFiles && update.Offer == _inUse.Offer)
        {
            return;
        }

        if (files.Length == 0)
        {
            // Withdrawn, and with it all that came before.
            SafeFile.Try(() => File.Delete(_goodFile));
            Trial.End();
        }
        else if (!hasSameFiles)
        {
            if (FindFault(FilesOf(update, _folder)) is { } fault)
            {
                Refuse(update.Offer, $"The update {update.Manifest.Version} is refused: {fault}.");
                return;
            }

            Trial.Begin();
        }

        Take(update);
    }

    /// <summary>What last proved itself serves again. It may hold a mend that the installed files lack.</summary>
    private void FallBack()
    {
        KeptUpdate? good = ReadWhole(_goodFile);
        if (good is null || _refused.Contains(good.Offer))
        {
            Trial.End();
            Take(Nothing);
        }
        else
        {
            Trial.Begin(isTrusted: true);
            Take(good);
        }
    }

    /// <summary>On a full disk it counts for this session, and the next start finds all files here.</summary>
    private void Take(KeptUpdate update)
    {
        Use(update);
        SafeFile.Try(() => update.Write(_useFile));
    }

    private void KeepAsGood()
    {
        SafeFile.Try(() => _inUse.Write(_goodFile));
        Proved(FilesOf(_inUse, _folder));
    }

    /// <summary>Until the server offers another one.</summary>
    private void Refuse(string offer, string reason)
    {
        _log.Error(reason);
        HasSetAside = true;
        _refused.Add(offer);
        SafeFile.TryWrite(_refusedFile, string.Join('\n', _refused));
    }

    private void Use(KeptUpdate update)
    {
        _inUse = update;
        _package.Store.Use(update.Manifest.Version, update.Manifest.Files.ToDictionary(static f => f.Path, PathOf));
    }

    /// <summary>Files may have rotted or been changed since. Half an update would not fit together, so then none of it counts.</summary>
    private KeptUpdate? ReadWhole(string file)
    {
        try
        {
            if (KeptUpdate.Read(file) is not { Manifest.Files.Length: > 0 } last)
            {
                return null;
            }

            PackageFile[] damaged = [.. last.Manifest.Files.AsParallel().Where(f => !IsWhole(f))];
            foreach (PackageFile part in damaged)
            {
                File.Delete(PathOf(part));
            }

            return damaged.Length > 0 ? throw new FormatException($"{damaged.Length} files are damaged")
                : FindFault(FilesOf(last, _folder)) is { } fault ? throw new FormatException(fault)
                : last;
        }
        catch (FormatException error)
        {
            File.Delete(file);
            _log.Error($"An earlier update is left out: {error.Message}.");
            return null;
        }
    }

    /// <summary>None when the server does not give it as it was announced.</summary>
    private async GameTask<byte[]?> FetchFile(PackageFile file, double timeoutSeconds) =>
        await Fetch(file.BundleName, timeoutSeconds) is { } bytes && PackageManifest.HashOf(bytes) == file.Hash ? bytes : null;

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
