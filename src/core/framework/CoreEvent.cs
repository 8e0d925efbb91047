namespace Tovan.Core;

/// <summary>The named events of the framework: application notices, scene loads and the steps of an update.</summary>
public static class CoreEvent
{
    public const string ApplicationQuit = "Core_ApplicationQuit";
    [Carries("bool paused")] public const string ApplicationPause = "Core_ApplicationPause";
    [Carries("bool focused")] public const string ApplicationFocusChanged = "Core_ApplicationFocusChanged";
    [Carries("Scene scene, SceneLoadMode mode")] public const string OnSceneLoaded = "Core_OnSceneLoaded";
    public const string FetchPackageVersionFailed = "Core_FetchPackageVersionFailed";
    public const string LowCoreVersion = "Core_LowCoreVersion";
    public const string PackageInitializeFailed = "Core_PackageInitializeFailed";
    public const string PackageUpdateSetAside = "Core_PackageUpdateSetAside";
    [Carries("string step")] public const string PatchStatesChange = "Core_PatchStatesChange";
    [Carries("int count, long bytes")] public const string FoundUpdateFiles = "Core_FoundUpdateFiles";
    [Carries("int totalCount, int count, long totalBytes, long bytes")] public const string DownloadProgressUpdate = "Core_DownloadProgressUpdate";
    public const string AvailableSpaceInsufficient = "Core_AvailableSpaceInsufficient";
    [Carries("string text")] public const string STATIC_LOADING_MESSGE = "Core_STATIC_LOADING_MESSGE";
    [Carries("float progress")] public const string STATIC_LOADING_PROGRESSING = "Core_STATIC_LOADING_PROGRESSING";
    public const string STATIC_LOADING_CLOSE_PANEL = "Core_STATIC_LOADING_CLOSE_PANEL";
    public const string PackageVersionUpdateFailed = "Core_PackageVersionUpdateFailed";
    public const string PatchManifestUpdateFailed = "Core_PatchManifestUpdateFailed";
    public const string DownloadUpdateFailed = "Core_DownloadUpdateFailed";
    public const string PackageUpdateDone = "Core_PackageUpdateDone";
    public const string EnterGameSucceed = "Core_EnterGameSucceed";
    public const string UserTryFetchPackageVersion = "Core_UserTryFetchPackageVersion";
    public const string UserTryInitializePackage = "Core_UserTryInitializePackage";
    public const string UserTryUpdatePackageVersion = "Core_UserTryUpdatePackageVersion";
    public const string UserTryUpdatePatchManifest = "Core_UserTryUpdatePatchManifest";
    public const string UserStartDownloadUpdate = "Core_UserStartDownloadUpdate";
    public const string UserTryCreateDownloader = "Core_UserTryCreateDownloader";
    public const string UserLowAppVersion = "Core_UserLowAppVersion";
    [Carries("SceneObject instance, int idInScene")] public const string OnSceneObjLoaded = "Core_OnSceneObjLoaded";
    [Carries("SceneObject instance, int idInScene, bool destroyed")] public const string OnSceneObjReturnToPool = "Core_OnSceneObjReturnToPool";
}
