using Room;
using Tovan.Protocol;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the screens of custom rooms ask of the room that the player is in.</summary>
internal static class RoomRules
{
    public const int LargestTeam = 4;

    public static GameCenterConnection? Connection => Kernel.Inst.GetModule<ILogicNetwork>()?.GetGameCenterConnection();

    public static IGamePlay? Play => Kernel.Inst.GetModule<IGamePlay>();

    public static int OwnUid => Kernel.Inst.Account!.Uid;

    public static bool IsOwner => Play?.IsLeader(OwnUid) == true;

    /// <summary>Not the one in which the hall waits for a match.</summary>
    public static bool IsInCustomRoom => Play?.RoomInfo is { } room && ((GameMode)room.GameMode).IsCustomRoom();

    /// <summary>A room without teams counts as one of teams of the usual size.</summary>
    public static int TeamSize => Play?.GetRoomSettingValue(RoomSettingKey.TeamPlayerCount) is > 0 and var size ? Math.Min(size, LargestTeam) : LargestTeam;

    /// <summary>The owner first, then the others as they came.</summary>
    public static List<int> Members => [.. (Play?.GetPlayerUidsInRoom() ?? []).OrderByDescending(static uid => Play?.IsLeader(uid) == true)];

    /// <summary>Somebody drives the room's last match to its end: the next one has to wait.</summary>
    public static bool IsInMatch => Members.Exists(static uid => Play?.GetAbsence(uid) == Absence.InMatch);

    public static int Setting(string key) => Play?.GetRoomSettingValue(key) ?? 0;

    public static void Set(string key, int value) => Connection?.RequestUpdateRoomSetting([new RoomSetting { Key = key, Value = value }]);

    public static void Start()
    {
        if (Play?.RoomInfo is not null && IsOwner && !GamingPeripheralSystem.Instance.GetModule<CommonModule>()!.IsWaitingStart)
        {
            Connection?.Ask(RoomOperations.StartGame, new(), static reply => TellUnless(reply.Success, reply.Error));
        }
    }

    public static void Leave(Action then) => Connection?.RequestExitRoom(isOut =>
    {
        TellUnless(isOut, "");
        if (isOut)
        {
            Kernel.Event.Invoke(UIEventName.UpdateRoomlist);
            then();
        }
    });

    /// <param name="reason">The servers' words; none when they have not answered.</param>
    private static void TellUnless(bool isDone, string reason)
    {
        if (!isDone)
        {
            Qavi.Tip.Show(Texts.Of(reason.Length > 0 ? reason : "Room.NoAnswer"));
        }
    }
}
