/*
 * Puts a tip box around the part named by Args1 and takes it down after Args2 milliseconds of real
 * time. Execute starts Frame without awaiting it and completes the guide at once, even when the
 * part is not found, which is logged.
 */
using cfg;
using Tovan.Engine;
using Tovan.Vantorra.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Frames a part of the display for a while. The guide does not wait for it.</summary>
public sealed class GBHighlightUI(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private readonly float _waitTimeMs = Number(row.Args2);

    public override void Execute()
    {
        base.Execute();
        if (FindUIBySpecialPath(Info.Args1) is { } part)
        {
            Frame(part).Forget();
        }
        else
        {
            Kernel.Log.Error($"Guide {SelfID}: there is no '{Info.Args1}'.");
        }

        OnGuideComplete();
    }

    private async GameTask Frame(RectTransform part)
    {
        await GuideTip.ShowUITipBox(part, showInAni: true, null);
        try
        {
            // However this wait ends, the finally below hides the box. 2500 in the row gives 2.5
            // seconds.
            await GameTask.DelayReal(_waitTimeMs / 1000, Ended);
        }
        finally
        {
            GuideTip.HideUITipBox(part);
        }
    }
}
