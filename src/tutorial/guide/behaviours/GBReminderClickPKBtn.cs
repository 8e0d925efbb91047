/*
 * Repeats a hint about the duel in the background after Execute has completed the guide.
 * OnDistance brings news of whether the rival is near enough, and OnUpdate counts time on the
 * input panel's updates. Both lead to Remind, which restarts the count and shows the tip when he
 * is near, or says Args2 when he is not. OnUpdate calls Undo once a duel runs or the level is
 * gone.
 */
using cfg;
using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Tutorial;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Reminds the player now and then that he may challenge his rival. The guide does not wait for it.</summary>
public sealed class GBReminderClickPKBtn(GuideBehaviorInfo row) : GuideBehavior(row)
{
    /// <summary>
    /// Time between two reminders, counted with Clock.DeltaTime: 20000 repeats the hint after 20
    /// seconds without a change of nearness.
    /// </summary>
    private readonly float _waitTimeMs = Number(row.Args1);

    private TutorialInputControllerPanel? _panel;
    private float _sumTimeMs;
    /// <summary>
    /// True until the first distance report is taken; before that OnUpdate does not count, since
    /// _isNear says nothing yet.
    /// </summary>
    private bool _first;
    private bool _isNear;

    public override void Execute()
    {
        base.Execute();
        (_first, _sumTimeMs) = (true, 0);
        Run.Listen<TutorialCheckInPKDistance>(OnDistance);
        _panel = PanelMgr.Inst.GetPanel<TutorialInputControllerPanel>();
        if (_panel is not null)
        {
            _panel.OnUpdateAfterAction += OnUpdate;
        }

        OnGuideComplete();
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

    /// <summary>Told anew in each frame; what he reads changes with it.</summary>
    private void OnDistance(TutorialCheckInPKDistance check)
    {
        // Speaks on the first report and when nearness changes; the same answer in later frames is
        // left to the timer.
        if (Level is { IsPking: false } && (check.canPK != _isNear || _first))
        {
            (_first, _isNear) = (false, check.canPK);
            Remind();
        }
    }

    private void OnUpdate()
    {
        if (Level is not { IsPking: false })
        {
            Undo();
        }
        else if (!_first && (_sumTimeMs += Clock.DeltaTime * 1000) >= _waitTimeMs)
        {
            Remind();
        }
    }

    private void Remind()
    {
        _sumTimeMs = 0;
        if (_isNear)
        {
            ShowTip();
        }
        else
        {
            // There is no button yet.
            Say(Info.Args2);
        }
    }

    private void Release()
    {
        // Null when no panel was found or the handler is already off, so a repeated call does
        // nothing.
        if (_panel is not null)
        {
            _panel.OnUpdateAfterAction -= OnUpdate;
            _panel = null;
        }
    }
}
