/*
 * Initialises the package for the current play mode and chooses the way on. Offline goes straight
 * to StateUpdatePackageDone, past the version, manifest and download steps; other modes go to
 * StateUpdatePackageVersion. A false result and an exception both lead to Fail.
 */
using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Patch;

/// <summary>Opens the installed content and the last update.</summary>
public sealed class StateInitializePackage(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    public override void OnEnter() => Begin("BaseLoading_InitPackage", Run, CoreEvent.PackageInitializeFailed);

    private async GameTask Run()
    {
        Report("初始化资源包");
        if (!await _patchManager.InitializePackage(Package, _patchManager.PlayMode))
        {
            Report("初始化资源包失败");
            Fail(CoreEvent.PackageInitializeFailed);
        }
        else if (_patchManager.PlayMode == EPlayMode.Offline)
        {
            _machine.ChangeState<StateUpdatePackageDone>();
        }
        else
        {
            // A package without a local version is tracked as an empty text.
            SdkEntryMgr.Inst.TrackLoadDetailLocalPackageVersion(_patchManager.GetPackageLocalVersion(Package) ?? "");
            _machine.ChangeState<StateUpdatePackageVersion>();
        }
    }
}
