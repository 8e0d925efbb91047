/*
 * Waits in the background for a tutorial message named in Args1 and shows its tip at the first
 * one. Execute registers OnMessage and completes the guide at once, so the tip may come while
 * later steps run.
 */
using cfg;
using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Has something to say when something happens later on. The guide does not wait for it.</summary>
public sealed class GBListenEvent(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private const string Cliff = "ENTER_CLIFF";
    private const int CliffStep = 90;

    private readonly string[] _successEvents = SplitByEnterOrSpace(row.Args1);

    public override void Execute()
    {
        base.Execute();
        Run.Listen<TutorialMessage>(OnMessage);
        OnGuideComplete();
    }

    private void OnMessage(TutorialMessage message)
    {
        if (!_successEvents.Contains(message.msg))
        {
            return;
        }

        // Once.
        base.Undo();
        // The cliff message is also tracked, as step 90; the other listed messages just show the
        // tip.
        if (message.msg == Cliff)
        {
            Kernel.Inst.GetModule<INewbieGuideManager>()?.TrackCompleteStep(CliffStep, 0, 1);
        }

        ShowTip();
    }
}
