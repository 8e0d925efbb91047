using System.Globalization;
using cfg;
using QaviFramework;
using Tovan.Core;
using Tovan.Vantorra.Tutorial;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Waits for something to happen on the road, good or bad.</summary>
public sealed class GBWaitEvent(GuideBehaviorInfo row) : GuideBehavior(row)
{
    /// <summary>What comes soon after a duel or a choice, or not at all.</summary>
    private static readonly string[] s_soon = ["SoloPkWin", "WinAnimateOver", "ChangedCar"];

    private readonly string[] _successEvents = SplitByEnterOrSpace(row.Args1);
    private readonly string[] _failedEvents = SplitByEnterOrSpace(row.Args2);
    private readonly bool _comesSoon = SplitByEnterOrSpace(row.Args1).Any(s_soon.Contains);

    /// <summary>Presses beside all buttons that count as "go on"; 0 for none.</summary>
    private readonly int _needClickCnt = row.Args3 == "" ? 0 : int.Parse(row.Args3, CultureInfo.InvariantCulture);

    /// <summary>What the player reads when it has gone wrong.</summary>
    private readonly string _sorry = row.Args4;

    private TutorialInputControllerPanel? _panel;
    private int _sumClickCnt;

    /// <summary>A duel has an end of its own.</summary>
    internal override float PatienceSeconds => !_comesSoon ? 90 : Level is { IsPking: true } ? float.MaxValue : 5;

    /// <summary>Whoever has not taken the car out of its pack gets it all the same, and the pack goes.</summary>
    internal override bool IsHeartOfLesson => !_comesSoon || _successEvents.Contains("ChangedCar");

    public override void Execute()
    {
        base.Execute();
        _sumClickCnt = 0;
        Run.Listen<TutorialMessage>(OnMessage);
        if (_needClickCnt > 0 && PanelMgr.Inst.GetPanel<TutorialInputControllerPanel>() is { } panel)
        {
            _panel = panel;
            panel.OnClickEmptyAreaAction += OnPress;
        }
    }

    public override void Undo()
    {
        base.Undo();
        Release();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        Release();
    }

    private void OnMessage(TutorialMessage message)
    {
        if (_successEvents.Contains(message.msg))
        {
            Release();
            Finish();
        }
        else if (_failedEvents.Contains(message.msg))
        {
            Release();
            Say(_sorry);
            Fail();
        }
    }

    private void OnPress()
    {
        if (++_sumClickCnt >= _needClickCnt)
        {
            Release();
            Finish();
        }
    }

    private void Release()
    {
        if (_panel is not null)
        {
            _panel.OnClickEmptyAreaAction -= OnPress;
            _panel = null;
        }
    }
}
