using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The driver's own card, or those of the team that is watched, in the order of their seats.</summary>
internal sealed class PlayerCards : HudSection
{
    private const int LargestTeam = 4;

    private readonly List<TeamHUDPlayerItem> teamItems = [];
    private readonly List<PlayerModelData> teammatePlayers = [];

    public PlayerCards(MatchHud hud) : base(hud)
    {
        RectTransform cards = hud.Parts.Team;
        for (int i = 0; i < (hud.IsTeam ? LargestTeam : 1); i++)
        {
            teamItems.Add(QaviFactory.Instantiate<TeamHUDPlayerItem>(cards)!);
        }

        ShowTeamList();
        this.Listen(EventName.UI_UpdatePlayerData, ShowTeamList);
        this.Listen(EventName.UPDATE_PLAYER_CAR_INFO, _ => ShowTeamList());
        this.Listen(GameplayEvent.ON_WATCH_PLAYER_CHANGED, (_, _) => ShowTeamList());
    }

    private void ShowTeamList()
    {
        if ((Hud.IsTeam ? DataUtils.CurPlayerData ?? DataUtils.MyData : DataUtils.MyData) is not { } shown)
        {
            return;
        }

        teammatePlayers.Clear();
        if (Hud.IsTeam)
        {
            foreach (PlayerModelData player in DataUtils.PlayerDatas.Values)
            {
                if (player.Team == shown.Team)
                {
                    teammatePlayers.Add(player);
                }
            }

            teammatePlayers.Sort(static (a, b) => a.Index.Value.CompareTo(b.Index.Value));
        }
        else
        {
            teammatePlayers.Add(shown);
        }

        for (int i = 0; i < teamItems.Count; i++)
        {
            teamItems[i].SetActive(i < teammatePlayers.Count);
            if (i < teammatePlayers.Count)
            {
                teamItems[i].ShowData(teammatePlayers[i]);
            }
        }
    }
}
