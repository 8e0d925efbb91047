/*
 * Clears cached package files that are no longer used, then moves on to StateUpdatePackageDone
 * whether or not that worked. File and access errors are logged here and dropped; other
 * exceptions, cancellation aside, reach Begin's handler and lead to DownloadUpdateFailed.
 */
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Deletes downloads of earlier versions.</summary>
public sealed class StateClearPackageCache(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    public override void OnEnter() => Begin("BaseLoading_ClearCache", Run, CoreEvent.DownloadUpdateFailed);

    private async GameTask Run()
    {
        Report("清理更新缓存文件");
        try
        {
            await _patchManager.ClearUnusedCacheFilesAsync(Package);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // They only take room; the next update tries again.
            Log.Warning($"Old downloads could not be deleted: {error.Message}");
        }

        _machine.ChangeState<StateUpdatePackageDone>();
    }
}
