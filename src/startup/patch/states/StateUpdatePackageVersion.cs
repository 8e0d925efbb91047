/*
 * Waits briefly, updates the package version and tracks the new one, then goes on to
 * StateUpdatePackageManifest. A false result or an exception leads to Fail with
 * PackageVersionUpdateFailed instead, so the manifest step runs only after the version is known.
 */
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Patch;

/// <summary>Asks the content server for its newest version.</summary>
public sealed class StateUpdatePackageVersion(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    public override void OnEnter() => Begin("BaseLoading_UpdatePackageVersion", Run, CoreEvent.PackageVersionUpdateFailed);

    private async GameTask Run()
    {
        await GameTask.Delay(0.5);
        Report("获取最新资源版本");
        if (await _patchManager.UpdatePackageVersion(Package))
        {
            SdkEntryMgr.Inst.TrackLoadDetailNewPackageVersion(_patchManager.GetPackageVersion(Package) ?? "");
            _machine.ChangeState<StateUpdatePackageManifest>();
        }
        else
        {
            Report("获取最新资源版本失败");
            Fail(CoreEvent.PackageVersionUpdateFailed);
        }
    }
}
