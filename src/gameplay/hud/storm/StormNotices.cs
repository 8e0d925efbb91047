using System.Globalization;
using cfg;
using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The storm's clock over the map, its calls, and the red edge while it hurts the car.</summary>
internal sealed class StormNotices : HudSection
{
    private const string InCircle = "inCircle";
    private const int Hidden = -1;
    private const int Closing = -2;

    private readonly HudBanner Circle_InCircleWarning;
    private readonly HudBanner Circle_DisablingDuel;
    private readonly TovanText txtSafeAreaShrinkTip;
    private readonly TovanImage SafeAreaShrinkTipBg;
    private int _lastCalled = int.MaxValue;
    private int _shownSeconds = Hidden;

    public StormNotices(MatchHud hud) : base(hud)
    {
        Circle_InCircleWarning = new HudBanner(hud, hud.Parts.InCircleWarning, VoiceKind.Warning, hud.Parts.InCircleWarningLine);
        Circle_DisablingDuel = new HudBanner(hud, hud.Parts.DisablingDuel, VoiceKind.Notice);
        txtSafeAreaShrinkTip = hud.Parts.SafeAreaShrinkTip;
        SafeAreaShrinkTipBg = hud.Parts.SafeAreaShrinkTipBg;
        txtSafeAreaShrinkTip.Value = "";
        this.Listen(EventName.SHOW_CIRCLE_IN_CIRCLE_WARNING, OnShowInCircleWarning);
        this.Listen(EventName.HIDE_CIRCLE, () => OnShowInCircleWarning(false));

        // There is no way back any more.
        this.Listen(GameplayEvent.SHOW_CIRCLE_OUT_BY_CIRCLE, (_, _) => OnShowInCircleWarning(false));
        this.Listen(EventName.SHOW_CIRCLE_DISABLING_DUEL, () => TellNoMoreDuels().Forget());
    }

    /// <summary>It stands in the sky until the driver is back in the circle.</summary>
    public bool IsWarning { get; private set; }

    public override void OnUpdate(float dt)
    {
        DeadZoneInfoModelData? circle = DataUtils.circleData;
        ShowClock(circle);
        if (circle is { Enable.Value: true } && Hud.curGameState != (int)GameState.Loading)
        {
            UpdateArenaShrink(circle);
        }
    }

    /// <summary>Each of these seconds is called once.</summary>
    private void UpdateArenaShrink(DeadZoneInfoModelData circle)
    {
        int seconds = SecondsUntil(circle.ContractStartTimeMs);
        if (seconds == _lastCalled)
        {
            return;
        }

        _lastCalled = seconds;
        GameTipType? call = seconds switch
        {
            120 or 90 or 60 or 30 => GameTipType.ArenaShrinkTip,
            10 => GameTipType.ArenaShrinkAlarm,
            0 => GameTipType.ArenaShrinkBegin,
            _ => null,
        };
        if (call is { } tip)
        {
            Tip.Show(tip, seconds.ToString(CultureInfo.InvariantCulture));
        }
    }

    /// <summary>First the way to the next closing, then that it closes. With the last race the storm is over.</summary>
    private void ShowClock(DeadZoneInfoModelData? circle)
    {
        bool isEmpty = circle is not { Enable.Value: true } || (circle.PreRadius == 0 && circle.AfterRadius == 0) || SecondsUntil(circle.EndTimeMs) <= 0;
        int seconds = isEmpty ? Hidden : SecondsUntil(circle!.ContractStartTimeMs) is var left and > 0 ? left : Closing;
        if (seconds == _shownSeconds)
        {
            return;
        }

        _shownSeconds = seconds;
        SafeAreaShrinkTipBg.SetActive(seconds != Hidden);
        txtSafeAreaShrinkTip.Value = seconds switch
        {
            Hidden => "",
            Closing => Texts.Of("GameHUDPanel_40"),
            _ => Texts.Of("GameHUDPanel_38", TimeUtil.FormatSecondsToHMS(seconds)),
        };
    }

    /// <summary>Often the last duel ends with the same news, in larger words.</summary>
    private async GameTask TellNoMoreDuels()
    {
        if (DataUtils.GameMode.IsSoloFast())
        {
            // There were none.
            return;
        }

        await GameTask.Frames(2, Hud.Panel.DestroyToken);
        if (DataUtils.finalDuelData?.State.Value != (int)FinalState.FinalStateFinish)
        {
            // Else the match is won, and nobody thinks of duels.
            await Circle_DisablingDuel.WaitForAnimatorEnd();
        }
    }

    private void OnShowInCircleWarning(bool show)
    {
        if (show == IsWarning)
        {
            return;
        }

        IsWarning = show;
        if (show)
        {
            Circle_InCircleWarning.Show();
            Circle_InCircleWarning.SetBool(InCircle, true);
        }
        else
        {
            Circle_InCircleWarning.Close("!" + InCircle).Forget();
        }
    }

    private static int SecondsUntil(long serverMs) => (int)Math.Ceiling((serverMs - TimeUtil.GetServerTimestamp()) / 1000.0);
}
