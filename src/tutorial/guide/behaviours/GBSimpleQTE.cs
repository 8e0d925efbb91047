/*
 * Asks the player to hold the button found by Args1 until the held time adds up to Args3
 * milliseconds. Execute starts Begin, which finds button and panel, gets the icon named in Args2
 * and hooks Update to the input panel. Update adds time while the button is pressed, moves the
 * icon along, and finishes when the sum is reached. That end, Undo and OnDestroy clean up through
 * RemoveEvents.
 */
using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>The player holds a button for a while. Letting go pauses, it does not begin anew.</summary>
public sealed class GBSimpleQTE(GuideBehaviorInfo row) : GuideBehavior(row)
{
    /// <summary>
    /// Args3 must be a number with a point as its decimal mark; other text throws while the
    /// behaviour is built.
    /// </summary>
    private readonly float _pressTimeMs = float.Parse(row.Args3, System.Globalization.CultureInfo.InvariantCulture);

    private RectTransform? _target;
    private QaviButton? _btn;
    private QTEIcon? _qteIcon;
    private TutorialInputControllerPanel? uiPanel;
    /// <summary>
    /// Milliseconds held so far. Kept when the button is let go; Begin sets it back to zero.
    /// </summary>
    private float _sumTime;
    /// <summary>
    /// Whether the hint is showing, so that Update can ask for it each time without drawing it
    /// anew.
    /// </summary>
    private bool _aniActive;

    /// <summary>
    /// A minute more than the hold itself: 3000 ms gives 63 seconds.
    /// </summary>
    internal override float PatienceSeconds => 60 + (_pressTimeMs / 1000);

    protected override bool WaitsForPlayer => true;

    public override void Execute()
    {
        base.Execute();
        Begin(Ended).Forget();
    }

    public override void Undo()
    {
        base.Undo();
        RemoveEvents();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        RemoveEvents();
    }

    private async GameTask Begin(CancellationToken ended)
    {
        (_aniActive, _sumTime) = (false, 0);
        _target = FindUIBySpecialPath(Info.Args1);
        _btn = _target?.SceneObject.GetComponentInChildren<QaviButton>();
        uiPanel = PanelMgr.Inst.GetPanel<TutorialInputControllerPanel>();
        if (_btn is null || uiPanel is null)
        {
            GoWithout($"'{Info.Args1}'");
            return;
        }

        QTEIcon? icon = await GuideTip.AddQTEIcon(Info.Args2);
        // The step may have ended while the icon was on its way. Cleanup could not know of it, as
        // _qteIcon was not set, so it is removed here and Update is not hooked.
        if (ended.IsCancellationRequested)
        {
            GuideTip.RemoveQteIcon(icon);
            return;
        }

        _qteIcon = icon;
        uiPanel.ChangeQteMode(true);
        uiPanel.OnUpdateBeforeAction += Update;
    }

    private void Update()
    {
        SetTipAniActive(!_btn!.Pressed).Forget();
        if (!_btn.Pressed)
        {
            return;
        }

        // Unscaled time, so the hold counts the same when the game is slowed or stopped. 1500 of
        // 3000 ms sets the icon to 0.5.
        _sumTime += Clock.UnscaledDeltaTime * 1000;
        _qteIcon?.SetProgressVal(_sumTime / _pressTimeMs);
        uiPanel!.CorrectInputInCurrentFrame();
        if (_sumTime >= _pressTimeMs)
        {
            // The handler goes before Finish, so that no later update counts on or finishes again.
            RemoveEvents();
            Finish();
        }
    }

    private async GameTask SetTipAniActive(bool active)
    {
        if (_aniActive == active)
        {
            return;
        }

        // Set before the waits below, so that the next update returns early instead of starting
        // the hint again.
        _aniActive = active;
        if (!active)
        {
            GuideTip.HideClickTip();
            return;
        }

        CancellationToken ended = Ended;
        await GuideTip.ShowGuideMask(_target!, null).Until(ended);
        await GuideTip.ShowClickTipByGuideMaskCenter(default, showCircle: true, isClick: false).Until(ended);
    }

    private void RemoveEvents()
    {
        // Null after the first cleanup, or if there was no panel; mode, mask and tip are then left
        // alone.
        if (uiPanel is not null)
        {
            uiPanel.OnUpdateBeforeAction -= Update;
            uiPanel.ChangeQteMode(false);
            uiPanel = null;
            GuideTip.HideGuideMask(_target);
            GuideTip.HideClickTip();
        }

        GuideTip.RemoveQteIcon(_qteIcon);
        _qteIcon = null;
    }
}
