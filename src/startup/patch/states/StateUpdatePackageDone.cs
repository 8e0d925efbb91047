using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Entry;

namespace Tovan.Vantorra.Patch;

/// <summary>The content is up to date.</summary>
public sealed class StateUpdatePackageDone(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    public override void OnEnter()
    {
        Report("资源更新完成");
        Raise(CoreEvent.PackageUpdateDone);
    }
}
