using System.Numerics;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>The match and its room as the rest of the game sees them.</summary>
public interface IGamePlay
{
    /// <summary>Of the current match, or the last one.</summary>
    GameMode GameMode { get; set; }

    bool IsLeader(int uid);

    /// <summary>The room's own list, not a copy.</summary>
    List<int> GetPlayerUidsInRoom();

    List<int> GetPendignPlayerUidsInRoom();

    /// <summary>One record, refilled on each call; null outside a room.</summary>
    RoomInfoData? RoomInfo { get; }

    /// <summary>0 outside a match.</summary>
    int GameRid { get; }

    int GetRoomSettingValue(string key);

    int GetPlayerSeatIndex(int playerUid);

    /// <summary>Joins a match server without a room.</summary>
    void ConnectGameServer(GameMode mode, int uid, string ip, int port);

    int GetPlayerId(int playerUid);

    PlayerInfoModelData? GetPlayerInfo(int playerUid);

    bool IsReady(int playerUid);

    bool IsPlayerPending(int playerUid);

    Absence GetAbsence(int playerUid);

    /// <summary>Whether what hides behind hills and walls is left out of the picture.</summary>
    void HizCullSwitch(bool isOn);

    /// <summary>Adds each player's place by uid; changes nothing outside a match.</summary>
    void GetAllPlayerPos(Dictionary<int, Vector3> result);

    bool IsFreeRoamTeam(int uid);

    int GetPlayerVoiceState(int uid);

    int GetPlayerAudioState(int uid);

    /// <summary>Marks a player on the small map.</summary>
    /// <returns>Whether he is in this match.</returns>
    bool MarkPlayer(int uid);

    int GetTeamMemberCount();

    /// <summary>The team mates in the room, each uid after an underscore.</summary>
    string GetTeamPlayerUid();

    void RequestExitGame();
}
