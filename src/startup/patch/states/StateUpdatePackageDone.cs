/*
 * Ends the chain of steps by raising PackageUpdateDone.
 */
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;

namespace Tovan.Vantorra.Patch;

/// <summary>The content is up to date.</summary>
public sealed class StateUpdatePackageDone(IPatchManager patchManager) : PatchStateBase(patchManager)
{
    /// <summary>
    /// Does not use Begin, so PatchWindow counts no further step.
    /// </summary>
    public override void OnEnter()
    {
        Report("资源更新完成");
        Kernel.Event.Invoke(CoreEvent.PackageUpdateDone);
    }
}
