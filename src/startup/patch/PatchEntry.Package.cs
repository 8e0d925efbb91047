using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.Entry;

namespace Tovan.Vantorra.Patch;

/// <content>The steps by which the content comes up to date.</content>
public sealed partial class PatchEntry
{
    private const double TimeoutSeconds = 60;
    private const int DownloadsAtOnce = 10;
    private const int DownloadRetries = 3;

    private const string LastUid = "LoginTmpUid";

    private readonly CancellationTokenSource _life = new();
    private readonly Dictionary<string, string?> _packagesVersion = [];
    private readonly Dictionary<string, string?> _packagesLocalVersion = [];
    private readonly Dictionary<string, PackageDownloader> _downloaders = [];
    private readonly Dictionary<string, PackageUpdater> _updaters = [];

    /// <summary>In a row, without a file that came whole.</summary>
    private int _failures;
    private AssetPackage _defaultPackage = null!;
    private string? _fullVersion;

    public string DefaultPackageName => EntryConst.DefaultPackageName;

    public EPlayMode PlayMode => _playMode;

    public async GameTask<int> FetchPackageVersion()
    {
        const int goOn = 0;
        const int failed = 1;
        const int tooOld = 2;

        await ServerConfig.Readiness.Until(_life.Token);
        await TellWhatIsNotKept().Until(_life.Token);
        Core.ILocalSave save = Kernel.LocalSave;
        if (AppConfig.IsDebug && DevelopersVersion(save) is { } wanted)
        {
            _fullVersion = wanted;
            return goOn;
        }

        ResVersionHttpClient client = new();
        client.Setup(ServerConfig.HttpServer, save.GetInt(LastUid, 0));
        GameTask<FetchVersionResult?> request = client.PostFetchVersionRequest();
        await request.Until(_life.Token);
        if (request.Result is not { } result)
        {
            return failed;
        }

        _fullVersion = result.ResVersion;
        return result.IsForceUpdate ? tooOld : goOn;
    }

    /// <summary>Whoever plays for this evening only hears it before he begins.</summary>
    private GameTask TellWhatIsNotKept()
    {
        if (!_patchWindow || ServerConfig.KeepsNothing is not { } reason)
        {
            return GameTask.Completed;
        }

        ServerConfig.KeepsNothing = null;
        GameTaskSource<bool> isRead = new();
        Kernel.Event.Invoke(CoreEvent.NothingIsKept, reason(), () => isRead.SetResult(true));
        return isRead.Task;
    }

    /// <summary>The version that the console asks for: one to try in this start, which the console then pins, or a pinned one.</summary>
    private static string? DevelopersVersion(Core.ILocalSave save)
    {
        save.DeleteKey(LocalSaveConst.ResVersionTmpKey);
        if (save.HasKey(LocalSaveConst.ResVersionTryKey))
        {
            string tried = $"{App.Version}.{save.GetString(LocalSaveConst.ResVersionTryKey)}";
            save.DeleteKey(LocalSaveConst.ResVersionTryKey);
            if (LocalSaveConst.IsResVersion(tried))
            {
                save.SetString(LocalSaveConst.ResVersionTmpKey, tried);
                return tried;
            }
        }

        if (!save.HasKey(LocalSaveConst.ResVersionForceKey))
        {
            return null;
        }

        string pinned = save.GetString(LocalSaveConst.ResVersionForceKey);
        if (LocalSaveConst.IsResVersion(pinned) && pinned[..Math.Max(0, pinned.LastIndexOf('.'))] == App.Version)
        {
            return pinned;
        }

        // Another version of the program needs other content.
        save.DeleteKey(LocalSaveConst.ResVersionForceKey);
        return null;
    }

    public async GameTask<bool> InitializePackage(string packageName, EPlayMode playMode)
    {
        bool isReady = true;
        if (playMode == EPlayMode.Host)
        {
            string version = string.IsNullOrEmpty(_fullVersion) ? App.Version : _fullVersion;
            string other = $"/{ServerConfig.GetCurrentRegion()}/v{version}";
            RemoteServices remote = new(GetDefaultHostServer(), GetFallbackHostServer(), GetDefaultHostServer() + other, GetFallbackHostServer() + other);

            // It reads a little of every library, which would hold up the picture.
            await GameTask.InBackground(static () => Release.Name);
            PackageUpdater updater = new(Assets.CreatePackage(packageName), remote, new GameQueryServices(), new LoggerProxy(Kernel.Log))
            {
                Choose = ChooseFiles,
                FindFault = static files => CodeUpdate.IsTaken ? CodeUpdate.FindFault(files) : null,
                Proved = CodeUpdate.Remember,
            };
            _updaters[packageName] = updater;
            isReady = await updater.InitializeAsync() && !updater.HasDoubts;
        }

        _packagesLocalVersion[packageName] = Assets.CreatePackage(packageName).Version;
        return isReady;
    }

    public async GameTask<bool> UpdatePackageVersion(string packageName)
    {
        string? version = await _updaters[packageName].RequestVersionAsync(TimeoutSeconds);
        if (version is null)
        {
            return false;
        }

        _packagesVersion[packageName] = version;
        return true;
    }

    public GameTask<bool> UpdatePackageManifest(string packageName) =>
        _updaters[packageName].UpdateManifestAsync(GetPackageVersion(packageName), TimeoutSeconds);

    public void UpdatePackageDownloadFilesCountAndBytes(string packageName) =>
        _downloaders[packageName] = _updaters[packageName].CreateDownloader(DownloadsAtOnce, DownloadRetries, TimeoutSeconds);

    public int GetPackageTotalDownloadCount(string packageName) => _downloaders.GetValueOrDefault(packageName)?.TotalDownloadCount ?? 0;

    public long GetPackageTotalDownloadBytes(string packageName) => _downloaders.GetValueOrDefault(packageName)?.TotalDownloadBytes ?? 0;

    public async GameTask<bool> DownloadUpdate(
        string packageName,
        OnDownloadError? onDownloadError = null,
        OnDownloadProgress? onDownloadProgress = null,
        OnDownloadOver? onDownloadOver = null,
        OnStartDownloadFile? onStartDownloadFile = null)
    {
        if (!_downloaders.TryGetValue(packageName, out PackageDownloader? downloader))
        {
            Kernel.Log.Error("下载更新资源之前请先调用UpdatePackageDownloadFilesCountAndBytes()");
            return false;
        }

        downloader.FileFailed += (file, error) => onDownloadError?.Invoke(file, error);
        downloader.Progressed += (totalCount, count, totalBytes, bytes) =>
        {
            _failures = count > 0 ? 0 : _failures;
            onDownloadProgress?.Invoke(totalCount, count, totalBytes, bytes);
        };
        downloader.Ended += isWhole => onDownloadOver?.Invoke(isWhole);
        downloader.FileStarted += (file, size) => onStartDownloadFile?.Invoke(file, size);
        if (await downloader.Run())
        {
            return true;
        }

        Kernel.Log.Error(downloader.Error);
        return false;
    }

    public async GameTask<bool> ClearUnusedCacheFilesAsync(string packageName)
    {
        await _updaters[packageName].ClearUnusedAsync();
        return true;
    }

    public string? GetPackageLocalVersion(string packageName) => Read(_packagesLocalVersion, packageName, "资源包未初始化");

    public string? GetPackageVersion(string packageName) => Read(_packagesVersion, packageName, "请先调用UpdatePackageVersion()更新资源包版本");

    public string GetDefaultHostServer() => $"{ServerConfig.GetCDNAddress(isBackUp: false)}/{App.PlatformName}";

    public string GetFallbackHostServer() => $"{ServerConfig.GetCDNAddress(isBackUp: true)}/{App.PlatformName}";

    public GameEvent NameFailure(GameEvent failure)
    {
        switch (_updaters.GetValueOrDefault(DefaultPackageName))
        {
            case { HasDoubts: true }:
                return CoreEvent.PackageUpdateDoubted;
            case { HasSetAside: true }:
                return CoreEvent.PackageUpdateSetAside;
        }

        if (failure == CoreEvent.FetchPackageVersionFailed || failure == CoreEvent.PackageInitializeFailed)
        {
            return failure; // Without servers and content there is no game.
        }

        return _failures++ == 0 ? failure : CoreEvent.PackageUpdateLeftOut;
    }

    /// <summary>Code for another build is no fault of the update: its content is taken without it.</summary>
    private static async GameTask<PackageFile[]> ChooseFiles(PackageFile[] offered, Func<PackageFile, GameTask<byte[]?>> fetch)
    {
        if (ServerConfig.OffersOtherVersion)
        {
            return [];
        }

        bool takesCode = CodeUpdate.IsTaken
            && (Array.Find(offered, static file => file.Path == LoadDll.ManifestFile) is not { } manifest || await fetch(manifest) is not { } text || LoadDll.IsMadeForThis(text));
        return takesCode ? offered : Array.FindAll(offered, static file => !file.Path.StartsWith(SignedCode.Folder, StringComparison.Ordinal));
    }

    private static string? Read(Dictionary<string, string?> versions, string packageName, string problem)
    {
        if (!versions.TryGetValue(packageName, out string? version))
        {
            Kernel.Log.Error(problem);
        }

        return version;
    }

    private void CreatePackage() => _defaultPackage = Assets.CreatePackage(DefaultPackageName);
}
