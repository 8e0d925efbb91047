using System.Numerics;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>How races and the match end for a team, and which duels it may still join.</summary>
public sealed class PlayManager : BattlePlayManager
{
    /// <summary>None while another mode is played.</summary>
    public static new PlayManager? Ins => GamePlay.PlayManager.Ins as PlayManager;

    public new DataManager data => (DataManager)base.data;

    public void GetPlayersByTeam(int team, List<PlayerModelData> list)
    {
        list.Clear();
        foreach (PlayerModelData player in data.PlayerDatas.Values)
        {
            if (player.Team == team)
            {
                list.Add(player);
            }
        }
    }

    /// <summary>The nearest duel that the team may still join from that place.</summary>
    public PKMatchInfoModelData? GetClosedPKMatchInfoByTeam(int team, Vector3 pos)
    {
        long now = TimeUtil.GetServerTimestamp();
        int nearTo = data.configData?.JoinPkTargetMode ?? 0;
        float best = float.MaxValue;
        PKMatchInfoModelData? closest = null;
        foreach (PKMatchInfoModelData duel in data.duelInfos.OriginDatas.Values)
        {
            if (duel.isOver || now > duel.JoinPkTimeMs || !duel.ContainsTeam(team))
            {
                continue;
            }

            foreach (PKPlayerModelData racer in duel.AllPlayers)
            {
                // Near to whom: 0 any racer, 1 one's own side, 2 the other.
                bool counts = nearTo == 0 || (nearTo == 1 && racer.Team == team) || (nearTo == 2 && racer.Team != team);
                if (!counts || GetPlayer(racer.Uid) is not { } player)
                {
                    continue;
                }

                Vector3 away = player.Position.Position.ToVector3() - pos;
                float distance = new Vector2(away.X, away.Z).Length();
                if (distance <= duel.JoinDist && distance < best && !Challenges.AreParted(pos, player.Position.Position.ToVector3()))
                {
                    best = distance;
                    closest = duel;
                }
            }
        }

        return closest;
    }

    public int GetTeamIndex(PlayerModelData playerModelData) => playerModelData.Index;

    public int GetTeamIndex(int uid) => GetPlayer(uid)?.Index ?? 0;

    /// <param name="duel">None when the player is out without one.</param>
    /// <param name="firstPlayer">Who was the first at the goal.</param>
    /// <param name="isStateOver">The player has nothing more to drive.</param>
    public void PKOver(IPkData? duel, PKPlayerModelData? firstPlayer, bool isStateOver)
    {
        Show().Forget();

        async GameTask Show()
        {
            if (duel is not null)
            {
                await ShowDuelEnd(duel, data.MyData, () => Kernel.Event.Invoke(GameplayEvent.SHOW_TEAMPK_OVER, duel, firstPlayer!));
            }

            if (isStateOver)
            {
                await ShowResult(mayWatch: true);
            }
        }
    }

    public void FinalOver(FinalDuelInfoModelData? final, PlayerModelData? firstPlayer, bool isFinalDuel) =>
        ShowResult(mayWatch: false, () => !isFinalDuel ? GameTask.Completed : IsRaced(final) ? ShowFinal(final, firstPlayer) : ShowVictory()).Forget();

    protected override void StartEnd(FinalDuelInfoModelData? final)
    {
        if (IsFinalDecided(final))
        {
            FinalOver(final, null, isFinalDuel: true);
        }
        else
        {
            PKOver(null, null, isStateOver: true);
        }
    }

    /// <summary>Whoever is the only one left has nobody to race against.</summary>
    private static bool IsRaced(FinalDuelInfoModelData? final) => final?.CheckPointList.Count > 0;

    private async GameTask ShowVictory()
    {
        if ((DataUtils.CurPlayerData ?? data.MyData) is { } shown && Fates.PlaceOf(shown) == 1)
        {
            Kernel.Event.Invoke(GameplayEvent.SHOW_FATE, Fate.MatchWon, 1, Fates.Places);
            await Fates.UntilTold(ExitToken);
        }
    }

    private async GameTask ShowFinal(FinalDuelInfoModelData? final, PlayerModelData? firstPlayer)
    {
        Kernel.Event.Invoke(GameplayEvent.SHOW_TEAM_FINAL_OVER, new OpaqueActionModel.TeamFinalOverEventData { data = final, firstPlayer = firstPlayer });
        await GameTask.Until(() => final?.State.Value == (int)FinalState.FinalStateFinish, ExitToken);
        await Fates.UntilTold(ExitToken);
    }
}
