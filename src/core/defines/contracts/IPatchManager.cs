using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>Brings content packages up to date, step by step.</summary>
public interface IPatchManager
{
    string DefaultPackageName { get; }

    EPlayMode PlayMode { get; }

    /// <summary>0 go on, 1 failed, 2 this application is too old.</summary>
    GameTask<int> FetchPackageVersion();

    GameTask<bool> InitializePackage(string packageName, EPlayMode playMode);

    GameTask<bool> UpdatePackageVersion(string packageName);

    GameTask<bool> UpdatePackageManifest(string packageName);

    void UpdatePackageDownloadFilesCountAndBytes(string packageName);

    int GetPackageTotalDownloadCount(string packageName);

    long GetPackageTotalDownloadBytes(string packageName);

    GameTask<bool> DownloadUpdate(
        string packageName,
        OnDownloadError? onDownloadError = null,
        OnDownloadProgress? onDownloadProgress = null,
        OnDownloadOver? onDownloadOver = null,
        OnStartDownloadFile? onStartDownloadFile = null);

    /// <summary>Drops cached files that the package no longer lists.</summary>
    GameTask<bool> ClearUnusedCacheFilesAsync(string packageName);

    string? GetPackageLocalVersion(string packageName);

    string? GetPackageVersion(string packageName);

    string GetDefaultHostServer();

    string GetFallbackHostServer();

    /// <summary>What the player is asked after a failure: to try again, or to play with what is here when that would not help.</summary>
    GameEvent NameFailure(GameEvent failure);
}

/// <summary>A file could not be downloaded.</summary>
public delegate void OnDownloadError(string fileName, string error);

/// <summary>How far a download has come, in files and bytes.</summary>
public delegate void OnDownloadProgress(int totalDownloadCount, int currentDownloadCount, long totalDownloadBytes, long currentDownloadBytes);

/// <summary>The whole download has ended.</summary>
public delegate void OnDownloadOver(bool isSucceed);

/// <summary>The next file starts.</summary>
public delegate void OnStartDownloadFile(string fileName, long sizeBytes);
