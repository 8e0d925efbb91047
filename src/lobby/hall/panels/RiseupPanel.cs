/*
 * Compares the RankingChangeInfo of a match with the level and score from before it, and fills
 * badge, progress bar, score change and coins from the difference. OnOpen does this through Show
 * when its parameter carries a change; otherwise those parts stay as they were. The like and
 * dislike buttons only note a judgement, which is reported when the player closes the panel with
 * its own button.
 */
using System.Globalization;
using System.Numerics;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.TovanUIExtend;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the last ranked match has done to the player's rank.</summary>
public partial class RiseupPanel
{
    private static readonly Vector2 s_badgePlace = new(-13.2f, 97);
    private static readonly Vector2 s_highestBadgePlace = new(0, 168);

    /// <summary>At the end of the way to the next badge; where none is left, beside all points.</summary>
    private static readonly Vector2 s_changePlace = new(280, -218);
    private static readonly Vector2 s_highestChangePlace = new(60, -200);

    private static readonly Colour s_won = Colour.Parse("#FFB224");
    private static readonly Colour s_notWon = Colour.Parse("#F4F1EA");

    private readonly RankLevelItemAni _rankLevelItem = new();

    /// <summary>Whether the player liked the match; null without an answer.</summary>
    private bool? _judgement;

    private static LastGameInfo? LastGame => GamingPeripheralSystem.Instance.GetModule<HallModule>()?.LastGameInfo;

    protected override void Initialize() => _rankLevelItem.SetRefrence(TsfRankLevelIcon);

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Data is RiseupPanelParam { RankingChangeInfo: { } change } news)
        {
            Show(change, news.LastRankLevel, news.LastRankScore);
        }

        return base.OnOpen(param);
    }

    protected override void OnEventOnGoodToQuestAction() => Judge(true);

    protected override void OnEventOnBadToQuestAction() => Judge(false);

    protected override void OnEventOnCloseAction()
    {
        // Only the last judgement is sent, so the player may change his mind freely until he
        // closes. Without one nothing is tracked.
        if (_judgement is { } isGood)
        {
            TrackDataQuestGame(isGood);
        }

        Close();
    }

    /// <summary>
    /// A negative number brings its own minus sign, so only the others need one added: -20 gives
    /// "-20", 20 gives "+20" and 0 gives "+0".
    /// </summary>
    private static string Signed(int number) => number < 0 ? $"{number}" : $"+{number}";

    private static void TrackDataQuestGame(bool good)
    {
        // A missing last game and a Rid of 0 are treated alike: there is no match to report on, so
        // the answer is only logged as an error. Show hides the question under the same condition.
        if (LastGame is not { Rid: not 0 } match)
        {
            Kernel.Log.Error("错误！无法获取到上局游戏信息");
            return;
        }

        // The mode_type is a code made from the team size, not the size itself: 1, 2 and 4 are
        // sent as 1, 2 and 3, and any other size as 0.
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("AppClick", new()
        {
            ["btn_name"] = good ? "点赞" : "点踩",
            ["game_type"] = GamingPeripheralSystem.LobbyGameType,
            ["gameid"] = match.GameId,
            ["rid"] = match.Rid.ToString(CultureInfo.InvariantCulture),
            ["mode_type"] = UIUtils.GetGameModeTeamSize((int)match.GameMode) switch { 1 => 1, 2 => 2, 4 => 3, _ => 0 },
            ["match_mode"] = 1,
            ["map_id"] = match.MapId,
        });
    }

    private void Judge(bool isGood)
    {
        _judgement = isGood;
        TsfGoodSelect.SetActive(isGood);
        TsfBadSelect.SetActive(!isGood);
    }

    private void Show(RankingChangeInfo change, int lastLevel, int lastScore)
    {
        _rankLevelItem.UpdateData(change.Level);
        bool isHighest = change.Level == Const.MaxRankLevel;

        // The last shield is nearer to the one before than the others are.
        if (change.Level - lastLevel >= Const.MinRanLevelRise || (isHighest && lastLevel < change.Level))
        {
            // A rise of a single level is enough here when it ends on MaxRankLevel; below that it
            // takes at least MinRanLevelRise levels.
            _rankLevelItem.SetRankup(lastLevel);
        }
        else if (change.Level == lastLevel)
        {
            _rankLevelItem.SetNoRankupLevelup();
        }
        else
        {
            _rankLevelItem.SetStarup();
        }

        // A need of 0 means that there is no further level to fill. Then the text leaves out the
        // slash and the bar is full, which also keeps the division below from running with 0. With
        // 30 points in a level that needs 120, the text reads 30/120 and the bar stands at 0.25.
        int need = UIUtils.GetRankNextLevelNeed(change.Level);
        int inLevel = UIUtils.GetScoreInCurLevel(change.Level, change.Score);
        TxtRank.Value = TxtLevelName.Value = UIUtils.GetRankLevelName(change.Level);
        TxtProgress.Value = need == 0 ? $"<color=#FFD83B>{inLevel}</color>" : $"<color=#FFD83B>{inLevel}</color>/{need}";
        ImgProgress.FillAmount = need == 0 ? 1 : (float)inLevel / need;
        int score = change.Score - lastScore;
        TxtAddScore.Value = Signed(score);
        // Only a real gain gets the winning colour. From 1200 to 1180 shows "-20" and an unchanged
        // score shows "+0", both in s_notWon.
        TxtAddScore.Colour = score > 0 ? s_won : s_notWon;
        TxtScore.Value = $"{change.Score}";
        TsfRankLevelIcon.AnchoredPosition = isHighest ? s_highestBadgePlace : s_badgePlace;
        TxtAddScore.Rect.AnchoredPosition = isHighest ? s_highestChangePlace : s_changePlace;
        TsfProgress.SetActive(!isHighest);
        TsfMaxLevel.SetActive(isHighest);

        // The coins disappear only when the limit is reached and this match added nothing. If 40
        // coins were added and the limit is reached, the coins and the limit tip show together. If
        // nothing was added below the limit, the coins stay and TsfNothing joins them.
        bool showsCoins = !change.ReachedCoinLimit || change.AddCoin > 0;
        TxtAddCoin.Value = Coins.Change(change.AddCoin);
        TsfRewardCoin.SetActive(showsCoins);
        TsfCoin.SetActive(showsCoins);
        TsfCoinEfficiend.SetActive(showsCoins);
        ImgEifficend.SetActive(change.IsFirstAcquire);
        TsfMaxLimitTip.SetActive(change.ReachedCoinLimit);

        // Everybody who drives and stays in is paid something.
        TsfNothing.SetActive(!change.ReachedCoinLimit && change.AddCoin == 0);
        TsfEfficiend.SetActive(change.EfficientVictory);

        // Of a match that he left long ago nobody asks.
        TsfEnjoyQuest.SetActive(LastGame is { Rid: not 0 });
    }
}
