using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Counts what is missing here, and asks the player before a download.</summary>
public sealed class StateCreatePackageDownloader(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    public override void OnEnter() => Begin("BaseLoading_CreateDownloader", Run, CoreEvent.DownloadUpdateFailed);

    private async GameTask Run()
    {
        await GameTask.Delay(0.5);
        Report("获取更新文件大小和数量");
        _patchManager.UpdatePackageDownloadFilesCountAndBytes(Package);
        int count = _patchManager.GetPackageTotalDownloadCount(Package);
        if (count == 0)
        {
            // An update that was withdrawn leaves files behind.
            _machine.ChangeState<StateClearPackageCache>();
        }
        else
        {
            Kernel.Event.Invoke(CoreEvent.FoundUpdateFiles, count, _patchManager.GetPackageTotalDownloadBytes(Package));
        }
    }
}
