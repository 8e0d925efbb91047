/*
 * Updates the package manifest, then goes on to StateCreatePackageDownloader, which counts what
 * has to be downloaded. A false result and an exception both lead to Fail with
 * PatchManifestUpdateFailed, and the machine is not moved on from here.
 */
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Fetches the list of files of that version.</summary>
public sealed class StateUpdatePackageManifest(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    public override void OnEnter() => Begin("BaseLoading_UpdatePackageManifest", Run, CoreEvent.PatchManifestUpdateFailed);

    private async GameTask Run()
    {
        Report("更新资源清单");
        if (await _patchManager.UpdatePackageManifest(Package))
        {
            _machine.ChangeState<StateCreatePackageDownloader>();
        }
        else
        {
            Report("更新资源清单失败");
            Fail(CoreEvent.PatchManifestUpdateFailed);
        }
    }
}
