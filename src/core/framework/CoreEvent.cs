/*
 * Names the messages that the framework and its listeners exchange over the event bus. The type
 * arguments of a GameEvent fix what the raiser hands over and in which order a listener gets it.
 * Core raises the quit, pause, focus and scene events itself when the engine gives notice.
 * Core.Clear drops the bus, so whoever wants these events after a close has to subscribe again,
 * while the event objects here stay the same.
 */
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>The named events of the framework: application notices, scene loads and the steps of an update.</summary>
public static class CoreEvent
{
    /// <summary>
    /// Core raises it before it closes, so listeners still find the modules registered. The call is
    /// guarded there, and a failing listener does not stop the closing.
    /// </summary>
    public static readonly GameEvent ApplicationQuit = new("Core_ApplicationQuit");
    public static readonly GameEvent<bool> ApplicationPause = new("Core_ApplicationPause"); // paused
    /// <summary>
    /// On a loss of focus Core raises this first and saves the local store afterwards, so what a
    /// listener puts into LocalSave in answer to false is part of that save.
    /// </summary>
    public static readonly GameEvent<bool> ApplicationFocusChanged = new("Core_ApplicationFocusChanged"); // focused
    public static readonly GameEvent<Scene, SceneLoadMode> OnSceneLoaded = new("Core_OnSceneLoaded"); // scene, mode
    public static readonly GameEvent DiskIsFull = new("Core_DiskIsFull");
    public static readonly GameEvent DataFolderIsLocked = new("Core_DataFolderIsLocked");
    public static readonly GameEvent<string, Action> NothingIsKept = new("Core_NothingIsKept"); // why, what the player's OK does
    public static readonly GameEvent FetchPackageVersionFailed = new("Core_FetchPackageVersionFailed");
    public static readonly GameEvent LowCoreVersion = new("Core_LowCoreVersion");
    public static readonly GameEvent PackageInitializeFailed = new("Core_PackageInitializeFailed");
    public static readonly GameEvent PackageUpdateSetAside = new("Core_PackageUpdateSetAside");
    public static readonly GameEvent PackageUpdateDoubted = new("Core_PackageUpdateDoubted");
    public static readonly GameEvent PackageUpdateLeftOut = new("Core_PackageUpdateLeftOut");
    public static readonly GameEvent<string> PatchStatesChange = new("Core_PatchStatesChange"); // step
    public static readonly GameEvent<int, long> FoundUpdateFiles = new("Core_FoundUpdateFiles"); // count, bytes
    /// <summary>
    /// Both totals come before the amounts reached, and each pair shares a type, so swapped
    /// arguments would still compile. With 3 of 10 files done the call begins with 10, 3.
    /// </summary>
    public static readonly GameEvent<int, int, long, long> DownloadProgressUpdate = new("Core_DownloadProgressUpdate"); // totalCount, count, totalBytes, bytes
    /// <summary>
    /// Counted in megabytes, whereas FoundUpdateFiles and DownloadProgressUpdate carry bytes.
    /// </summary>
    public static readonly GameEvent<long> AvailableSpaceInsufficient = new("Core_AvailableSpaceInsufficient"); // missing megabytes
    public static readonly GameEvent<string> STATIC_LOADING_MESSGE = new("Core_STATIC_LOADING_MESSGE"); // text
    public static readonly GameEvent<float> STATIC_LOADING_PROGRESSING = new("Core_STATIC_LOADING_PROGRESSING"); // progress
    public static readonly GameEvent STATIC_LOADING_CLOSE_PANEL = new("Core_STATIC_LOADING_CLOSE_PANEL");
    public static readonly GameEvent PackageVersionUpdateFailed = new("Core_PackageVersionUpdateFailed");
    public static readonly GameEvent PatchManifestUpdateFailed = new("Core_PatchManifestUpdateFailed");
    public static readonly GameEvent DownloadUpdateFailed = new("Core_DownloadUpdateFailed");
    public static readonly GameEvent PackageUpdateDone = new("Core_PackageUpdateDone");
    public static readonly GameEvent EnterGameSucceed = new("Core_EnterGameSucceed");
    public static readonly GameEvent UserTryFetchPackageVersion = new("Core_UserTryFetchPackageVersion");
    public static readonly GameEvent UserTryInitializePackage = new("Core_UserTryInitializePackage");
    public static readonly GameEvent UserTryUpdatePackageVersion = new("Core_UserTryUpdatePackageVersion");
    public static readonly GameEvent UserTryUpdatePatchManifest = new("Core_UserTryUpdatePatchManifest");
    public static readonly GameEvent UserStartDownloadUpdate = new("Core_UserStartDownloadUpdate");
    public static readonly GameEvent UserTryCreateDownloader = new("Core_UserTryCreateDownloader");
    public static readonly GameEvent UserPlaysWithoutUpdate = new("Core_UserPlaysWithoutUpdate");
    public static readonly GameEvent<bool> UserSettlesUpdate = new("Core_UserSettlesUpdate"); // keeps it
    public static readonly GameEvent UserLowAppVersion = new("Core_UserLowAppVersion");
    public static readonly GameEvent<SceneObject, int> OnSceneObjLoaded = new("Core_OnSceneObjLoaded"); // instance, idInScene
    public static readonly GameEvent<SceneObject, int, bool> OnSceneObjReturnToPool = new("Core_OnSceneObjReturnToPool"); // instance, idInScene, destroyed
}
