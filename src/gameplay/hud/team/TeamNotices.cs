using System.Globalization;
using cfg;
using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Tells how it goes for the rest of the team, in one line each.</summary>
internal sealed class TeamNotices : HudSection
{
    private const int FewestToPraise = 3;
    private const int MostToPraise = 8;

    public TeamNotices(MatchHud hud) : base(hud)
    {
        this.Listen<(int WinnerUid, int LoserUid, int WinCount, int BountyCount)>(EventName.SHOW_BROADCAST_DEFEAT_OTHER, static news => ShowTeamDefeatTip([news.LoserUid], [news.WinnerUid]));
        this.Listen<int[], int[]>(EventName.SHOW_BROADCAST_TEAM_DEFEAT, ShowTeamDefeatTip);
        this.Listen<int>(EventName.SHOW_BROADCAST_OUT_BY_CIRCLE, OnOutByCircle);
        this.Listen<int, int>(EventName.SHOW_BROADCAST_REVIVE, OnShowTeamRevived);
        this.Listen<int>(EventName.SHOW_TEAMMATE_REQUEST_PK, static uid => TellOfOther(GameTipType.TeammateStartPK, uid));
        this.Listen<int>(EventName.SHOW_TEAMMATE_TAKEN_PK, static uid => TellOfOther(GameTipType.TeammateDraggedInPK, uid));
        this.Listen(GameplayEvent.PlayerJoinDuel, OnPlayerJoinDuel);
    }

    /// <summary>The sign of the seat in the team, then the name.</summary>
    private static string GetPlayerNickNameWithTeamIndexPrefix(PlayerModelData player) =>
        string.Create(CultureInfo.InvariantCulture, $"<sprite=\"teammate{player.Index.Value}\" index=0>{RichText.Escape(player.Nickname)}");

    private static bool IsSelf(int uid) => DataUtils.MyData?.Uid.Value == uid;

    private static bool IsInTeam(PlayerModelData? player, PlayerModelData? viewer) => player is not null && viewer is not null && player.Team.Value == viewer.Team.Value;

    private static void TellOfOther(GameTipType style, int uid)
    {
        if (!IsSelf(uid) && DataUtils.GetPlayer(uid) is { } player)
        {
            Tip.Show(style, GetPlayerNickNameWithTeamIndexPrefix(player));
        }
    }

    private static void ShowTeamDefeatTip(int[] losers, int[] winners)
    {
        if (Array.Exists(losers, IsSelf) || Array.Exists(winners, IsSelf))
        {
            return;
        }

        PlayerModelData? viewer = DataUtils.CurPlayerData;
        bool isWon = winners.Length > 0 && IsInTeam(DataUtils.GetPlayer(winners[0]), viewer);
        if (losers.Length > 0 && IsInTeam(DataUtils.GetPlayer(losers[0]), viewer))
        {
            Tip.Show(GameTipType.TeammateWin, Names(losers), Words.Of("GameHUDTeamPanel.Broadcast.cs_6"));
        }
        else if (isWon)
        {
            Tip.Show(GameTipType.TeammateWin, Names(winners), Words.Of("GameHUDTeamPanel.Broadcast.cs_7"));
        }

        if (isWon)
        {
            ShowTeammateKillInfo(winners);
        }
    }

    private static string Names(IEnumerable<int> uids) =>
        RichText.List(Words.Of("Common.Comma"), [.. uids.Select(DataUtils.GetPlayer).OfType<PlayerModelData>().Select(GetPlayerNickNameWithTeamIndexPrefix)]);

    private static void ShowTeammateKillInfo(int[] uids)
    {
        foreach (int uid in uids)
        {
            if (DataUtils.GetPlayer(uid) is { } player && player.PlayerPrivateData.TotalPkDefeatCount.Value is var won and >= FewestToPraise and <= MostToPraise)
            {
                Tip.Show(GameTipType.MultiKill, RichText.Escape(player.Nickname), Words.Of("GameHUDTeamPanel.Broadcast.cs_12", won));
            }
        }
    }

    private static void OnOutByCircle(int uid)
    {
        if (IsInTeam(DataUtils.GetPlayer(uid), DataUtils.CurPlayerData))
        {
            TellOfOther(GameTipType.TeammateOutByCircle, uid);
        }
    }

    private static void OnShowTeamRevived(int uid, int revivedUid)
    {
        if (DataUtils.GetPlayer(uid) is not { } helper || DataUtils.GetPlayer(revivedUid) is not { } revived || !IsInTeam(helper, DataUtils.MyData))
        {
            return;
        }

        if (IsSelf(uid))
        {
            Tip.Show(GameTipType.MeReviveTeammate, GetPlayerNickNameWithTeamIndexPrefix(revived));
        }
        else
        {
            Tip.Show(IsSelf(revivedUid) ? GameTipType.TeammateReviveMe : GameTipType.TeammateReviveOther, GetPlayerNickNameWithTeamIndexPrefix(helper));
        }
    }

    private static void OnPlayerJoinDuel(int uid, IPkData duel)
    {
        if (IsSelf(uid) || DataUtils.MyData is not { } self || DataUtils.GetPlayer(uid) is not { } player || (duel.sourceTeam != self.Team && duel.targetTeam != self.Team))
        {
            return;
        }

        bool isMate = player.Team.Value == self.Team.Value;
        if (duel.ContainsUid(self.Uid))
        {
            if (isMate)
            {
                Tip.Show(GameTipType.TeammateJoinDuel, GetPlayerNickNameWithTeamIndexPrefix(player));
            }
            else
            {
                Tip.Show(GameTipType.EnemyJoinDuel);
            }
        }
        else if (isMate)
        {
            IEnumerable<IPkPlayerData> side = duel.sourceTeam == self.Team ? duel.sourcePlayers : duel.targetPlayers;
            Tip.Show(
                GameTipType.TeammateJoinOtherDuel,
                GetPlayerNickNameWithTeamIndexPrefix(player),
                Names(side.Select(static racer => racer.uid).Where(other => other != uid)));
        }
    }
}
