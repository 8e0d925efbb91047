/*
 * Holds the waiting room as three pieces that change together: the room's own data, the players by
 * uid, and their uids in list order. UpdateGameInfo refreshes them from one server record, players
 * first, and then passes the state on; Leave empties them all. Creation and removal of players are
 * passed on through the callbacks set up in OnInit, and the query methods only read what the last
 * update left.
 */
using Google.Protobuf.Collections;
using Room;
using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Room;

/// <summary>The waiting room in which the player sits, and who sits there with him.</summary>
public sealed class RoomDataManager : DataManager<RoomInfo>
{
    /// <summary>
    /// These numbers tell the object events and UpdateObject which kind of object is meant, so the
    /// two must stay different.
    /// </summary>
    private const int RoomType = 1;
    private const int PlayerType = 2;

    /// <summary>Null outside rooms.</summary>
    public RoomInfoModelData? RoomInfo { get; set; }

    public CompareList<PlayerInfoModelData, PlayerInfo> Players { get; } = new();

    /// <summary>In the order in which the server lists them.</summary>
    public List<int> PlayerUids { get; } = [];

    /// <summary>
    /// False outside a room. The owner counts as ready without pressing anything, and so does a
    /// player whose own data is missing; anybody else needs IsReady to be 1.
    /// </summary>
    public bool SelfReady => RoomInfo is not null && (RoomInfo.OwnerUid == SelfUid || GetPlayerData(SelfUid) is not { } self || self.IsReady == 1);

    public override void OnInit() => Players.Setup(
        static message => message.Uid,
        player => CreateObjectEvent?.Invoke(PlayerType, player, player.Uid),
        player => RemoveObjectEvent?.Invoke(PlayerType, player, player.Uid));

    public override void UpdateGameInfo(RoomInfo? gameInfo)
    {
        if (gameInfo is null)
        {
            return;
        }

        Players.SetDatas(gameInfo.Players);
        UpdatePlayerUid(gameInfo.Players);
        RoomInfo = UpdateObject(RoomType, RoomInfo, gameInfo, needView: true)!;
        // While players are pending, the observed owner takes the place of the listed one; an
        // observed uid of 0 leaves the owner alone.
        if (RoomInfo.PendingPlayers.Count > 0 && RoomInfo.ObservedOwnerUid != 0)
        {
            RoomInfo.OwnerUid.Value = RoomInfo.ObservedOwnerUid;
        }

        UpdateGameState(gameInfo.State, gameInfo.StateStartTimeMs);
    }

    public void UpdatePlayerUid(RepeatedField<PlayerInfo>? players)
    {
        PlayerUids.Clear();
        foreach (PlayerInfo player in players ?? [])
        {
            PlayerUids.Add(player.Uid);
        }
    }

    public void UpdateSettings(SettingsUpdatePush push) => RoomInfo?.SetSettings(push.Settings);

    /// <summary>The player is in no room any more.</summary>
    public void Leave()
    {
        RoomInfo = null;
        Players.Clear();
        PlayerUids.Clear();
    }

    public PlayerInfoModelData? GetPlayerData(int uid) => Players.OriginDatas.GetValueOrDefault(uid);

    public override bool CheckDataUpdate() => RoomInfo?.Check() == true || Players.Check();

    public override void OnDestroy()
    {
        Leave();
        base.OnDestroy();
    }

    public int TeamMemberCount(string teamId) => RoomInfo is null ? 0 : Players.OriginDatas.Values.Count(player => player.Team == teamId);

    /// <summary>The player's teammates, each uid after an underscore.</summary>
    public string GetTeamPlayerUid()
    {
        int self = Kernel.Inst.Account?.Uid ?? 0;
        // If player 7 shares a team with 8 and 9, the result is "_8_9". Without teammates or own
        // data it is empty, and SaveTeamInfo then stores nothing.
        return GetPlayerData(self) is { } own
            ? string.Concat(Players.OriginDatas.Values.Where(player => player.Uid != self && player.Team == own.Team).Select(static player => $"_{player.Uid}"))
            : "";
    }

    /// <summary>
    /// An unknown uid gives 0, the same as a player on seat 0.
    /// </summary>
    public int GetTeamIndex(int uid) => GetPlayerData(uid)?.RoomSeatId ?? 0;

    /// <summary>The seat within the team.</summary>
    public int GetTeamIndex(PlayerInfoModelData player) => (RoomInfo?.GetSetting(RoomSettingKey.TeamPlayerCount) ?? 0) switch
    {
        0 => player.RoomSeatId,
        -1 => 0,
        var size => player.RoomSeatId % size,
    };

    public bool IsLeader(int uid) => RoomInfo is not null && RoomInfo.OwnerUid == uid;
}
