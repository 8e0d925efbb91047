using System.Globalization;
using cfg;
using Qavi;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How long until the match starts, and the call before its last race.</summary>
internal sealed class MatchCountDowns : HudSection
{
    private const double AnnouncedSeconds = 10;

    private readonly TovanText TextGameCountDown;
    private int _shownTenths = -1;
    private bool hasCountDown;

    public MatchCountDowns(MatchHud hud) : base(hud)
    {
        TextGameCountDown = hud.Parts.TextGameCountDown;
        this.Listen(EventName.UPDATE_FINAL_STAGE_TIME, end => hud.stateEndTimestamp = end);
    }

    /// <summary>A number springs out of its place, and can be read for the rest of its second.</summary>
    public static void ShowFinalCountdown(Text text, int countdown)
    {
        Transform holder = text.Transform.Parent!;
        Tween.KillAll(holder);
        holder.LocalScale = default;
        text.Value = countdown.ToString(CultureInfo.InvariantCulture);
        new Sequence(holder)
            .Append(holder.TweenScale(1.3f, 0.15f).With(Ease.CircularOut))
            .Append(holder.TweenScale(1, 0.15f).With(Ease.CircularOut));
    }

    public override void OnUpdate(float dt)
    {
        if (Hud.curGameState == (int)GameState.Loading)
        {
            UpdateLoadingStateCountDown();
        }
        else
        {
            UpdateFinalCountDown();
        }
    }

    /// <summary>Whole seconds; the last one in tenths.</summary>
    private void UpdateLoadingStateCountDown()
    {
        float seconds = Math.Max(0, (Hud.stateEndTimestamp - TimeUtil.GetServerTimestamp()) / 1000f);
        bool isLast = seconds is > 0 and < 1;
        int tenths = isLast ? (int)MathF.Round(seconds * 10) : (int)MathF.Round(seconds) * 10;
        if (tenths != _shownTenths)
        {
            _shownTenths = tenths;
            TextGameCountDown.Value = (tenths / 10f).ToString(isLast ? "F1" : "F0", CultureInfo.InvariantCulture);
        }
    }

    private void UpdateFinalCountDown()
    {
        if (hasCountDown || DataUtils.finalDuelData is not { } final || final.State != (int)FinalState.FinalStatePrepare)
        {
            return;
        }

        double seconds = (final.RunningTimeMs - TimeUtil.GetServerTimestamp()) / 1000.0;
        if (seconds > 0)
        {
            hasCountDown = true;
            Announce(seconds).Forget();
        }
    }

    private async GameTask Announce(double seconds)
    {
        await GameTask.Delay(seconds - AnnouncedSeconds, DestroyToken);
        Tip.Show(GameTipType.FinalCountDown, ((int)Math.Min(seconds, AnnouncedSeconds)).ToString(CultureInfo.InvariantCulture));
    }
}
