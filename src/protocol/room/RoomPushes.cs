/*
 * Ties each number of the RoomPushType enum listed here to the message class that goes with it,
 * all under the shared envelope type RoomPushBody. Code that deals with one push names its row and
 * has the payload type checked by the compiler; code that must deal with them all walks the
 * untyped list in All. The rows are built once, when the class is initialized, and the fields are
 * never assigned again.
 */
using Room;
using static Room.RoomPushType;

namespace Tovan.Protocol;

/// <summary>Everything the room service tells the members of a room unasked.</summary>
public static class RoomPushes
{
    /// <summary>
    /// Number and payload class are paired by hand. The cast to int drops the enum type, so the
    /// compiler also accepts a row that carries another push's number; check both halves when
    /// adding or copying one.
    /// </summary>
    public static readonly PushEvent<RoomPushBody, EnterRoomPush> EnterRoom = new((int)PushTypeEnterRoom);
    public static readonly PushEvent<RoomPushBody, ExitRoomPush> ExitRoom = new((int)PushTypeExitRoom);
    public static readonly PushEvent<RoomPushBody, StartGamePush> StartGame = new((int)PushTypeStartGame);
    public static readonly PushEvent<RoomPushBody, PositionUpdatePush> PositionUpdate = new((int)PushTypePositionUpdate);
    public static readonly PushEvent<RoomPushBody, MatchEnterNewRoomPush> MatchEnterNewRoom = new((int)PushTypeMatchEnterNewRoom);
    public static readonly PushEvent<RoomPushBody, MatchReturnOldRoomPush> MatchReturnOldRoom = new((int)PushTypeMatchReturnOldRoom);
    public static readonly PushEvent<RoomPushBody, MatchAssignmentPush> MatchAssignment = new((int)PushTypeMatchAssignment);
    public static readonly PushEvent<RoomPushBody, StartMatchPush> StartMatch = new((int)PushTypeStartMatch);
    public static readonly PushEvent<RoomPushBody, CancelMatchPush> CancelMatch = new((int)PushTypeCancelMatch);
    public static readonly PushEvent<RoomPushBody, FullRoomInfoPush> FullRoomInfo = new((int)PushTypeFullRoomInfo);
    public static readonly PushEvent<RoomPushBody, ReadyPush> Ready = new((int)PushTypeReady);
    public static readonly PushEvent<RoomPushBody, KickPush> Kick = new((int)PushTypeKick);
    public static readonly PushEvent<RoomPushBody, ExchangeSeatPush> ExchangeSeat = new((int)PushTypeExchangeSeat);
    public static readonly PushEvent<RoomPushBody, MatchRoomReleasePush> MatchRoomRelease = new((int)PushTypeMatchRoomRelease);
    public static readonly PushEvent<RoomPushBody, OpaqueActionPush> OpaqueAction = new((int)PushTypeOpaqueAction);
    public static readonly PushEvent<RoomPushBody, PasswordUpdatePush> PasswordUpdate = new((int)PushTypePasswordUpdate);
    public static readonly PushEvent<RoomPushBody, SeatStatusChangePush> SeatStatusChange = new((int)PushTypeSeatStatusChange);
    public static readonly PushEvent<RoomPushBody, ChangeLabelPush> ChangeLabel = new((int)PushTypeChangeLabel);
    public static readonly PushEvent<RoomPushBody, SetRoomNamePush> SetRoomName = new((int)PushTypeSetRoomName);
    public static readonly PushEvent<RoomPushBody, SetPlayerCountPush> SetPlayerCount = new((int)PushTypeSetPlayerCount);
    public static readonly PushEvent<RoomPushBody, SwitchRoomPush> SwitchRoom = new((int)PushTypeSwitchRoom);
    public static readonly PushEvent<RoomPushBody, InvitePlayerPush> InvitePlayer = new((int)PushTypeInvitePlayer);
    public static readonly PushEvent<RoomPushBody, InvitePlayerResultPush> InvitePlayerResult = new((int)PushTypeInvitePlayerResult);
    public static readonly PushEvent<RoomPushBody, SwitchRoomResultPush> SwitchRoomResult = new((int)PushTypeSwitchRoomResult);
    public static readonly PushEvent<RoomPushBody, SettingsUpdatePush> SettingsUpdate = new((int)PushTypeSettingsUpdate);
    public static readonly PushEvent<RoomPushBody, PlayerGameInfoUpdatePush> PlayerGameInfoUpdate = new((int)PushTypePlayerGameInfoUpdate);
    public static readonly PushEvent<RoomPushBody, PlayerEnterWatchPush> PlayerEnterWatch = new((int)PushTypePlayerEnterWatch);
    /// <summary>
    /// The payload class is PushRoomToast, with the words the other way round from the rows above,
    /// whose classes end in Push.
    /// </summary>
    public static readonly PushEvent<RoomPushBody, PushRoomToast> RoomToast = new((int)PushTypeRoomToast);

    /// <summary>
    /// Must stay below the rows. Static initializers run from top to bottom, so a list built
    /// further up would meet fields that are still null. It is made from the type itself, not from
    /// a second list of names kept by hand.
    /// </summary>
    public static IReadOnlyList<PushEvent> All { get; } = TableRows.Of<PushEvent>(typeof(RoomPushes));
}
