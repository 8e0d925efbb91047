/*
 * Points the player at one button, found by the path in Args1, and ends the step when he uses it.
 * Execute starts Show, which stops game time, or locks the input panel's animator during a replay,
 * then hooks OnUsed to the button and draws the mask and the click tip. OnUsed, Undo and OnDestroy
 * lead to Release, which takes these back; a set _btn is the mark that there is something to take
 * back.
 */
using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Tutorial;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>The player is shown a button, and all else stands still until he uses it.</summary>
public sealed class GBClickBtn(GuideBehaviorInfo row) : GuideBehavior(row)
{
    /// <summary>
    /// PRESS, in upper or lower case, ends the step on pointer down; with other text it waits for
    /// Clicked.
    /// </summary>
    private readonly bool _onlyNeedPress = row.Args2.Equals("PRESS", StringComparison.OrdinalIgnoreCase);
    private readonly bool _isShowCircle = Flag(row.Args3);

    private QaviButton? _btn;
    private RectTransform? _target;
    private TutorialInputControllerPanel? panel;

    internal override float PatienceSeconds => 45;

    private static bool IsReplaying => Level is { } level && level.Player.GetComponent<InputPlayback>() is { IsPlaying: true };

    protected override bool WaitsForPlayer => true;

    public override void Execute()
    {
        base.Execute();
        Show().Forget();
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

    private async GameTask Show()
    {
        CancellationToken ended = Ended;
        PanelMgr.Inst.ClosePanel<TutorialBigMapPanel>();
        _target = FindUIBySpecialPath(Info.Args1);
        _btn = _target?.SceneObject.GetComponentInChildren<QaviButton>();
        if (_btn is null)
        {
            GoWithout($"'{Info.Args1}'");
            return;
        }

        if (!_btn.SceneObject.ActiveInHierarchy)
        {
            // There is no use for it now: he never came to the pack, say.
            _btn = null;
            // With _btn cleared, Release finds nothing to undo, which is right: time has not been
            // stopped yet.
            Finish();
            return;
        }

        // The world waits from the start: hints take a moment to open.
        if (IsReplaying)
        {
            panel = PanelMgr.Inst.GetPanel<TutorialInputControllerPanel>();
            panel?.LockOfAnimator = true;
        }
        else
        {
            Level?.StopGameTime();
        }

        // When the key is already down no handler is added; the step ends by itself once the tips
        // are up and LastWordSeconds have passed.
        bool isHeld = _onlyNeedPress && _btn.GetComponent<ButtonKeys>()?.Keys.Exists(Input.IsDown) == true;
        if (!_onlyNeedPress)
        {
            _btn.Clicked.Add(OnUsed);
        }
        else if (!isHeld)
        {
            _btn.OnPointerDownAction += OnUsed;
        }

        await GuideTip.ShowGuideMask(_target!, null).Until(ended);
        await GuideTip.ShowClickTipByGuideMaskCenter(default, _isShowCircle, !_onlyNeedPress).Until(ended);
        if (isHeld)
        {
            // He knows it already, and reads that he is right.
            await GameTask.DelayReal(LastWordSeconds, ended);
            OnUsed();
        }
    }

    private void OnUsed()
    {
        Release();
        Finish();
    }

    private void Release()
    {
        // Null means that nothing was set up or that it was taken back before, so OnDestroy after
        // OnUsed does nothing here.
        if (_btn is null)
        {
            return;
        }

        // Show adds at most one of the two handlers; both are removed without asking which.
        _btn.OnPointerDownAction -= OnUsed;
        _btn.Clicked.Remove(OnUsed);
        _btn = null;
        if (panel is { } locked)
        {
            locked.LockOfAnimator = false;
            panel = null;
        }

        if (!IsReplaying)
        {
            Level?.ResumeGameTime();
        }

        GuideTip.HideGuideMask(_target);
        GuideTip.HideClickTip();
    }
}
