using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

// Questions about the current match.
public partial class PlayManager
{
    public PlayerModelData? GetPlayer(int uid) => data.PlayerDatas.GetValueOrDefault(uid);

    public PlayerModelData? GetPlayer(Pid pid) => data.PidDatas.GetValueOrDefault(pid);

    public PlayerView? GetPlayerViewByTeam(Pid pid)
    {
        if (CarManager.Instance is not { } cars)
        {
            return null;
        }

        return cars.otherPlayers.GetValueOrDefault(pid) ?? (cars.selfPlayerView?.Pid() == pid ? cars.selfPlayerView : null);
    }

    public PKMatchInfoModelData? GetPKMatchInfoModelData(int uid)
    {
        foreach (PKMatchInfoModelData duel in data.duelInfos.OriginDatas.Values)
        {
            if (duel.ContainsUid(uid))
            {
                return duel;
            }
        }

        return null;
    }

    /// <summary>Nothing more comes of the duel for that player: it is over, he is out of the match, or the server has dropped it.</summary>
    public bool IsDecided(IPkData duel, PlayerModelData? player) =>
        duel.isOver || !data.duelInfos.OriginDatas.ContainsKey(duel.id) || player is { State: CharacterState.CharacterStateEliminated } || player?.IsOut() == true;

    /// <summary>The player has reached the goal, and his duel is still listed.</summary>
    public bool IsPlayerCompletePKButNoReceiveReward()
    {
        int uid = Kernel.Inst.Account?.Uid ?? 0;
        foreach (PKMatchInfoModelData duel in data.duelInfos.OriginDatas.Values)
        {
            if (duel.GetPlayerComplete(uid))
            {
                return true;
            }
        }

        return false;
    }

    public int GetPlayersCount() => data.PlayerDatas.Count;

    public bool InPking() =>
        data.MyData is { } self && (self.InPK() || self.InFinalPK() || self.State == CharacterState.CharacterStatePkWinner);

    public bool InFinalState() => data.currentGameState == (int)GameState.Final;

    public bool IsTeamSomeoneAlive(int team)
    {
        foreach (PlayerModelData player in data.PlayerDatas.Values)
        {
            if (player.Team == team && player.IsAlive())
            {
                return true;
            }
        }

        return false;
    }

    public bool IsMyTeamSomeoneAlive() => data.MyData is { } self && IsTeamSomeoneAlive(self.Team);
}
