/*
 * Walks the player through opening, reading and closing the big map. Execute starts Lead, which
 * stops game time, masks the small map, waits until the big map is active, explains it, and then
 * points at the close button. A click there runs Release and Finish. Undo and OnDestroy run
 * Release too, and _isOn lets its work happen once for each Execute.
 */
using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>The player opens the big map, has a look, and closes it.</summary>
public sealed class GBMimapTutorial(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private const string MapArea = $"{nameof(TutorialBigMapPanel)}:{nameof(TutorialBigMapPanel.MapTipArea)}";
    private const string SmallMap = "TutorialHUDPanel:MinimapContent:MinimapBottom";
    private const string Close = $"{nameof(TutorialBigMapPanel)}:{nameof(TutorialBigMapPanel.BtnClose)}";

    /// <summary>Seconds to look at the map before it may be closed.</summary>
    private const double LookSeconds = 5;

    // The key that hangs from the map or its button is the one to press: it stays bright too.
    private static readonly Edges s_mapWithKey = new(0, 0, -22, 0);
    private static readonly Edges s_buttonWithKey = new(0, 0, 0, -30);

    private Button? _btn;
    /// <summary>
    /// True from Execute until Release, so that Release does not resume time or hide masks when
    /// this step no longer holds them.
    /// </summary>
    private bool _isOn;

    internal override float PatienceSeconds => 40;

    protected override bool WaitsForPlayer => true;

    private static INewbieGuideManager? Guide => Kernel.Inst.GetModule<INewbieGuideManager>();

    public override void Execute()
    {
        base.Execute();
        // Set before Lead starts: whoever leaves midway, even before _btn is known, still gets
        // time back.
        _isOn = true;
        Lead(Ended).Forget();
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

    private async GameTask Lead(CancellationToken ended)
    {
        Guide?.InMinimapTutorial = true;
        Level?.StopGameTime();
        if (FindUIBySpecialPath(SmallMap) is { } corner)
        {
            await GuideTip.ShowGuideMask(corner, s_mapWithKey).Until(ended);
        }

        // Asks for the panel itself and not for a click, so a map opened by other means counts as
        // well, and one that is already open needs no further press.
        await GameTask.Until(static () => PanelMgr.Inst.ActiveSelf<TutorialBigMapPanel>(), ended);
        if (FindUIBySpecialPath(MapArea) is { } area)
        {
            // What pointed at the small map would lie over the large one.
            GuideTip.HideGuideTipPanelAllUI();
            Say(Info.Args1);
            await GuideTip.ShowGuideMask(area, null).Until(ended);
            await GameTask.DelayReal(LookSeconds, ended);
            GuideTip.HideGuideMask(area);
        }

        // Looked up after the map has opened. If there is no Button at that path, GoWithout is
        // called and _btn stays null, so Release has no handler to remove.
        if (FindUIBySpecialPath(Close)?.GetComponent<Button>() is not { } close)
        {
            GoWithout($"'{Close}'");
            return;
        }

        _btn = close;
        _btn.Clicked.Add(OnClickBtnClose);
        // The flag drops once the close handler is in place; Release clears it as well, for a step
        // that is left before this point.
        Guide?.InMinimapTutorial = false;
        Say(Info.Args2);
        await GuideTip.ShowGuideMask(close.Rect, s_buttonWithKey).Until(ended);
        await GuideTip.ShowClickTipByGuideMaskCenter(default, showCircle: false, isClick: true).Until(ended);
    }

    private void OnClickBtnClose()
    {
        Release();
        Finish();
    }

    private void Release()
    {
        if (!_isOn)
        {
            return;
        }

        _isOn = false;
        Guide?.InMinimapTutorial = false;
        Level?.ResumeGameTime();
        GuideTip.ForceHideGuideMask();
        GuideTip.HideClickTip();
        // Null when the step ended before the close button was reached; mask, tip and time above
        // are restored in either case.
        if (_btn is { } button)
        {
            // Cleared along with the handler, so that a new run does not start with the old
            // button.
            _btn = null;
            button.Clicked.Remove(OnClickBtnClose);
        }
    }
}
