using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A duel of teams begins, somebody joins it, its goal moves.</summary>
internal sealed class TeamDuels : HudSection
{
    /// <summary>The news of the joining comes first.</summary>
    private const double SecondsBeforeNewGoal = 1.2;

    private readonly GameHUDTeamPanel _panel;
    private readonly HashSet<int> PKBannerHasShows = [];
    private readonly HudBanner PK_TeamPKVS;
    private readonly HudBanner PK_TeamPKMeJoin;
    private readonly HudBanner PK_TeamPKDestinationChange;

    public TeamDuels(MatchHud hud, GameHUDTeamPanel panel) : base(hud)
    {
        _panel = panel;
        PK_TeamPKVS = new HudBanner(hud, panel.TeamPKVS, VoiceKind.Call);
        PK_TeamPKMeJoin = new HudBanner(hud, panel.TeamPKMeJoin, VoiceKind.Notice);
        PK_TeamPKDestinationChange = new HudBanner(hud, panel.TeamPKDestinationChange, VoiceKind.Notice);
        this.Listen(GameplayEvent.SHOW_TEAMPK_BANNER, OnShowTeamPKBanner);
        this.Listen(EventName.SHOW_CIRCLE_DISABLING_DUEL, PK_TeamPKVS.Hide);
        this.Listen(GameplayEvent.SHOW_TEAMPK_MEJOIN, _ => OnShowMeJoin());
        this.Listen(GameplayEvent.ON_SELF_REBORN_EXIT_WATCH_MODE, _ => Hide());
        this.Listen(EventName.SHOW_TEAMPK_DESTINATION_CHANGE, () => OnShowTeamPKDestinationChange().Forget());
    }

    public void Hide()
    {
        PK_TeamPKVS.Hide();
        PK_TeamPKMeJoin.Hide();
        PK_TeamPKDestinationChange.Hide();
    }

    /// <summary>Who only watches the one who joins reads it among the news.</summary>
    private void OnShowMeJoin()
    {
        if (CarManager.Instance?.Watching.WatchCar is null)
        {
            PK_TeamPKMeJoin.WaitForAnimatorEnd().Forget();
        }
    }

    /// <summary>The viewer's side stands on the left.</summary>
    private void OnShowTeamPKBanner(IPkData duel)
    {
        if (!PKBannerHasShows.Add(duel.id))
        {
            return;
        }

        RectTransform mine = _panel.SourcePlayers;
        RectTransform others = _panel.TargetPlayers;
        mine.DestroyChildren();
        others.DestroyChildren();
        bool isSource = duel.sourceTeam == DataUtils.CurPlayerData?.Team.Value;
        foreach (IPkPlayerData racer in isSource ? duel.sourcePlayers : duel.targetPlayers)
        {
            QaviFactory.Instantiate<TeamPkVsMyPlayerItem>(mine)!.SetData(racer);
        }

        foreach (IPkPlayerData racer in isSource ? duel.targetPlayers : duel.sourcePlayers)
        {
            QaviFactory.Instantiate<TeamPkVsEnemyPlayerItem>(others)!.SetData(racer);
        }

        PK_TeamPKVS.WaitForAnimatorEnd(isNews: () => !IsDecided(duel)).Forget();
    }

    private async GameTask OnShowTeamPKDestinationChange()
    {
        await GameTask.Delay(SecondsBeforeNewGoal, DestroyToken);
        await PK_TeamPKDestinationChange.WaitForAnimatorEnd();
    }
}
