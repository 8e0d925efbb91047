/*
 * Checks the free disk space before anything is fetched, then downloads and passes each progress
 * report on as an event. OnEnter stops with AvailableSpaceInsufficient when room is short;
 * otherwise Run ends in DownloadUpdateFailed or in StateClearPackageCache.
 */
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Patch;

/// <summary>Downloads the missing files, if there is room for them.</summary>
public sealed class StateDownloadPackageUpdate(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    /// <summary>Left free for what the game itself writes down.</summary>
    private const int reserveSpaceMB = 16;

    private const int BytesPerMb = 1024 * 1024;
    private const double ShortestMeasured = 0.001;

    public override void OnEnter()
    {
        // Rounds up to whole megabytes: 1 byte counts as 1 MB and 1048577 bytes as 2. With 10 MB
        // needed and 20 MB free, 10 + 16 - 20 leaves 6 MB missing.
        long neededMb = (_patchManager.GetPackageTotalDownloadBytes(Package) + BytesPerMb - 1) / BytesPerMb;
        long missingMb = neededMb + reserveSpaceMB - Device.FreeStorageMb;
        if (missingMb > 0)
        {
            Log.Error($"The update is left out: its disk has {missingMb} MB too little.");
            Kernel.Event.Invoke(CoreEvent.AvailableSpaceInsufficient, missingMb);
            return;
        }

        Begin("BaseLoading_StartDownloadUpdate", Run, CoreEvent.DownloadUpdateFailed);
    }

    private async GameTask Run()
    {
        Report("下载更新");
        double start = Clock.RealTime;
        long bytes = 0;
        bool isWhole = await _patchManager.DownloadUpdate(Package, onDownloadProgress: (totalCount, count, totalBytes, doneBytes) =>
        {
            // Kept for the speed measured below; it stays 0 if no progress is reported.
            bytes = totalBytes;
            Kernel.Event.Invoke(CoreEvent.DownloadProgressUpdate, totalCount, count, totalBytes, doneBytes);
        });
        if (!isWhole)
        {
            Report("下载更新失败");
            Fail(CoreEvent.DownloadUpdateFailed);
            return;
        }

        double seconds = Clock.RealTime - start;
        if (seconds > ShortestMeasured)
        {
            // Bytes per second, capped so that the cast to int cannot overflow.
            SdkEntryMgr.Inst.TrackLoadDurationUpdateDownloadSpeed((int)Math.Min(bytes / seconds, int.MaxValue));
        }

        _machine.ChangeState<StateClearPackageCache>();
    }
}
