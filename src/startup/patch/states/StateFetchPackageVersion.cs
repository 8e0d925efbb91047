/*
 * Asks for the version in Host mode only; the other modes go straight to StateInitializePackage. A
 * result of 0 goes on as well, 1 ends in FetchPackageVersionFailed, and any other number ends in
 * LowCoreVersion with no change of state.
 */
using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Asks which version of the content this application should run.</summary>
public sealed class StateFetchPackageVersion(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    public override void OnEnter() => Begin("BaseLoading_GetVersion", Run, CoreEvent.FetchPackageVersionFailed);

    private async GameTask Run()
    {
        if (_patchManager.PlayMode == EPlayMode.Host)
        {
            Report("从游戏服获取最新资源版本号");
            switch (await _patchManager.FetchPackageVersion())
            {
                // Leaves only the switch, so the change of state below still runs.
                case 0:
                    break;
                case 1:
                    Report("从游戏服获取最新资源版本号失败");
                    Fail(CoreEvent.FetchPackageVersionFailed);
                    return;
                default:
                    Report("代码包版本太低");
                    Kernel.Event.Invoke(CoreEvent.LowCoreVersion);
                    return;
            }
        }

        _machine.ChangeState<StateInitializePackage>();
    }
}
