/*
 * Opens the panel named in Args1 unless it is already active, then finishes. Execute awaits Skip
 * for this, so playing the step and skipping it open the panel in the same way.
 */
using cfg;
using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Opens a screen and waits for it.</summary>
public sealed class GBOpenPanel(GuideBehaviorInfo row) : GuideBehavior(row)
{
    public override void Execute()
    {
        base.Execute();
        Open(Ended).Forget();
    }

    public override GameTask Skip() => PanelMgr.Inst.ActiveSelf(Info.Args1) ? GameTask.Completed : PanelMgr.Inst.OpenPanelAsync(Info.Args1);

    private async GameTask Open(CancellationToken ended)
    {
        await Skip().Until(ended);
        Finish();
    }
}
