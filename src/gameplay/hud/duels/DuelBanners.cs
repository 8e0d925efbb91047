using System.Globalization;
using cfg;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Sound;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Tells a duel of single drivers: who against whom, go, arrived, won or lost.</summary>
internal sealed class DuelBanners : HudSection
{
    private const string Atlas = "Assets/Vantorra/Qavi/GamePlay/GameHUD/Atlas/ui_hud_car_title_bg_";

    private readonly GameHUDPanel _panel;
    private readonly DuelReward _reward;
    private readonly HudSequence _result;
    private readonly HudBanner PK_Banner;
    private readonly HudBanner PK_Banner_FreeRoam;
    private readonly HudBanner PK_GO;
    private readonly HudBanner PK_Finish;
    private readonly HudBanner PK_Win;
    private readonly HudBanner PK_Fail;

    public DuelBanners(MatchHud hud, GameHUDPanel panel, DuelReward reward) : base(hud)
    {
        _panel = panel;
        _reward = reward;
        _result = new HudSequence(hud);
        PK_Banner = new HudBanner(hud, panel.Banner, VoiceKind.Call);
        PK_Banner_FreeRoam = new HudBanner(hud, panel.Banner_FreeRoam, VoiceKind.Call);
        PK_GO = new HudBanner(hud, panel.GO, VoiceKind.Call);
        PK_Finish = new HudBanner(hud, panel.Finish, VoiceKind.Call);
        PK_Win = new HudBanner(hud, panel.Win, VoiceKind.Call);
        PK_Fail = new HudBanner(hud, panel.Fail, VoiceKind.Call);
        this.Listen(GameplayEvent.SHOW_PK_BANNER, OnShowPKBanner);
        this.Listen(EventName.SHOW_PK_GO, OnShowPKGo);
        this.Listen(GameplayEvent.SHOW_PK_FINISH, OnShowPKFinish);
        this.Listen(EventName.PUSH_PK_RESULT, OnPushPkResult);
        this.Listen(EventName.SHOW_FINAL_PREPARE, Stop);
        this.Listen(EventName.SHOW_CIRCLE_DISABLING_DUEL, CallOff);
        this.Listen(GameplayEvent.SHOW_CIRCLE_OUT_BY_CIRCLE, (_, _) => Stop());
        this.Listen(GameplayEvent.SHOW_FATE, (_, _, _) => Stop());
    }

    /// <param name="shown">Who has lost.</param>
    /// <param name="term">What has been lost.</param>
    /// <param name="other">Who has won; none when nobody knows.</param>
    /// <param name="why">The text that says it, where nobody has arrived.</param>
    /// <param name="isNews">Whether it still matters when what lay over it has gone; always, if none.</param>
    public GameTask ShowPKFail(PlayerModelData shown, string term, PlayerModelData? other, int rank, int totalPlayers, CancellationToken token, string? why = null, Func<bool>? isNews = null)
    {
        Explain(_panel.WhyLost, why);
        _panel.LostRace.Value = Texts.Of(term);
        _panel.TextBeatenBy.Value = Whose(shown, other is null ? "" : Texts.Of("GameHUDPanel_11", other.Nickname));
        _panel.OwnRank.Value = Texts.Of("GameHUDPanel_12", rank);

        // Early in a match a defeat costs no place.
        bool isOut = rank > 0;
        _panel.FinishRank.SetActive(isOut);
        _panel.RankDetail.SetActive(isOut);
        _panel.StillIn.SceneObject.SetActive(!isOut);
        _panel.RankOf.Value = Texts.Of("GameHUDPanel_13", totalPlayers);
        return PK_Fail.WaitForAnimatorEnd(token, isNews ?? (static () => true));
    }

    private void OnShowPKBanner(PlayerModelData self, PlayerModelData other)
    {
        if (MatchHud.IsFreeRoam)
        {
            ShowFace(self, _panel.LeftRoamer, _panel.LeftFace);
            ShowFace(other, _panel.RightRoamer, _panel.RightFace);
            PK_Banner_FreeRoam.WaitForAnimatorEnd().Forget();
        }
        else
        {
            ShowCar(self, _panel.LeftPlayer, _panel.LeftCar, _panel.LeftLevel);
            ShowCar(other, _panel.RightPlayer, _panel.RightCar, _panel.RightLevel);
            _panel.LeftPlate.Sprite = PlateOf(self, "left");
            _panel.RightPlate.Sprite = PlateOf(other, "right");
            PK_Banner.WaitForAnimatorEnd(isNews: self.InPK).Forget();
        }
    }

    private void OnShowPKGo()
    {
        Sounds.Play(GameCountDownPanel.GoSound);
        PK_GO.WaitForAnimatorEnd(isNews: () => Hud.IsRead).Forget();
    }

    private static void Explain(Text line, string? why)
    {
        line.SceneObject.SetActive(why is not null);
        line.Value = why is null ? "" : Texts.Of(why);
    }

    private static void ShowFace(PlayerModelData player, Text name, Image picture)
    {
        name.Value = player.Nickname;
        if (Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.GetCachedAvatar(player.Uid) is { } face)
        {
            picture.Sprite = face;
        }
    }

    private static void ShowCar(PlayerModelData player, Text name, Text car, Text level)
    {
        name.Value = player.Nickname;
        car.Value = KnownCars.Find(player.CarId)?.CarName ?? "";
        level.Value = player.CarLevel.ToString(CultureInfo.InvariantCulture);
    }

    private static Sprite? PlateOf(PlayerModelData player, string side) =>
        Kernel.Inst.Assets?.Load<Sprite>($"{Atlas}{side}_{TeamHUDPlayerItem.QualityOf(player.CarLevel)}.png");

    /// <param name="selfPlayer">Whose end of the duel it is.</param>
    private void OnShowPKFinish(IPkData duel, PlayerModelData selfPlayer, bool isPlayFinishAnimation)
    {
        if (Hud.Panel.ActiveSelf && (DataUtils.finalDuelData?.State.Value ?? 0) < (int)FinalState.FinalStateRunning)
        {
            _result.Start(async token =>
            {
                await Tell(ShowPKOverResult(duel, selfPlayer, isPlayFinishAnimation, token));
                if (selfPlayer?.Uid.Value == Kernel.Inst.Account?.Uid && DataUtils.CurPlayerData?.Uid.Value == selfPlayer?.Uid.Value)
                {
                    await _reward.Offer(duel, token);
                }
            });
        }
    }

    private async GameTask ShowPKOverResult(IPkData duel, PlayerModelData? selfPlayer, bool isPlayFinishAnimation, CancellationToken token)
    {
        if (isPlayFinishAnimation)
        {
            await PK_Finish.WaitForAnimatorEnd(token, () => Hud.IsRead);
        }

        if (duel is not PKMatchInfoModelData battle || selfPlayer is null || Fates.Current is not { } fates)
        {
            return;
        }

        await GameTask.Until(() => IsDecided(battle, selfPlayer), token);
        PlayerModelData? opponent = battle.TryGetOpponentUid(selfPlayer, out int uid) ? DataUtils.GetPlayer(uid) : null;
        Fate fate = fates.In(battle, selfPlayer);
        string? why = Fates.ReasonFor(battle, fate);
        switch (fate)
        {
            case Fate.DuelLost or Fate.OutByDuel:
                // The winner may have gone out just after it, and the match with him: that place is none of this defeat.
                int place = fate == Fate.OutByDuel ? fates.PlaceOf(selfPlayer) : 0;
                await ShowPKFail(selfPlayer, "Hud.DuelLost", opponent, place, fates.Places, token, why, IsNews);
                return;
            case not Fate.DuelWon:
                return;
        }

        _panel.BeatenPlayer.Value = opponent?.Nickname ?? "";
        _panel.Winner.SetActive(!selfPlayer.IsSelf);
        _panel.Winner.Value = selfPlayer.Nickname;
        Explain(_panel.WhyWon, why);
        await PK_Win.WaitForAnimatorEnd(token, IsNews);

        bool IsNews() => !fates.IsPast(battle, selfPlayer);
    }

    private static void OnPushPkResult(int winnerUid, int loserUid) => Kernel.Event.Invoke(
        UIEventName.ShowEffectTips,
        Texts.Of(winnerUid == DataUtils.MyData?.Uid.Value ? "GameHUDPanel.Notification.cs_2" : "GameHUDPanel.Notification.cs_3"));

    /// <summary>A duel that was about to begin never will.</summary>
    private void CallOff()
    {
        PK_Banner.Hide();
        PK_GO.Hide();
    }

    /// <summary>The last race begins, or the driver is out: what is left of a duel makes room.</summary>
    private void Stop()
    {
        if (_result.Stop())
        {
            PK_Banner.Hide();
            PK_GO.Hide();
            PK_Finish.Hide();
            PK_Win.Hide();
            PK_Fail.Hide();
            _reward.Hide();
        }
    }
}
