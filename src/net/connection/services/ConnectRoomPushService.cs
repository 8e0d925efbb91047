/*
 * Unpacks room pushes and passes them to callbacks on Actions, often only the one field that
 * listeners need. The release of a room also changes the connection, through LeaveRoom.
 */
using Room;
using Shared;
using Tovan.Protocol;

namespace Tovan.Vantorra.Network;

/// <summary>Hears what happens in the player's room.</summary>
public sealed class ConnectRoomPushService : ConnectPushService<RoomPushBody>
{
    public ConnectRoomPushService()
        : base(PushFrames.Room, static push => (push as QuorvoPushBody)?.Room, static room => room.Type)
    {
        Route(RoomPushes.EnterRoom, push => Actions.OnEnterRoom?.Invoke(push.Uid));
        Route(RoomPushes.ExitRoom, push => Actions.OnExitRoom?.Invoke(push.Uid));
        Route(RoomPushes.StartGame, push => Actions.OnStartGame?.Invoke(push));
        Route(RoomPushes.MatchAssignment, push => Actions.OnMatchAssignmentPush?.Invoke(push));
        Route(RoomPushes.StartMatch, push => Actions.OnStartMatch?.Invoke(push.StartMatchTimeMs));
        Route(RoomPushes.CancelMatch, push => Actions.OnCancelMatch?.Invoke(push.CancelReason));
        Route(RoomPushes.FullRoomInfo, push =>
        {
            // A push without a room is dropped, so listeners never get null.
            if (push.Room is { } room)
            {
                Actions.OnRoomInfoChange?.Invoke(room);
            }
        });
        // Just 1 means ready; 0 or 2 would give false.
        Route(RoomPushes.Ready, push => Actions.OnReady?.Invoke(push.Uid, push.IsReady == 1));
        Route(RoomPushes.Kick, push => Actions.OnRoomKick?.Invoke(push.Uid));
        // The record is not used, so a release counts even when its record is missing.
        RouteBare(RoomPushes.MatchRoomRelease, _ => LeaveRoom());
        Route(RoomPushes.OpaqueAction, push => Actions.OnOpaqueAction?.Invoke(push.Action));
        Route(RoomPushes.SettingsUpdate, push => Actions.OnSettingUpdate?.Invoke(push));
    }

    private void LeaveRoom()
    {
        // Comes before the callback, so listeners run with the connection's gid already set to 0.
        Connection.SetGid(0);
        Actions.OnMatchRoomRelease?.Invoke();
    }
}
