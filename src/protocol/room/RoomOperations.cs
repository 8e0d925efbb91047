using Room;
using static Room.RoomOpType;

namespace Tovan.Protocol;

/// <summary>Everything one can ask of the room service, for those who ask and those who answer.</summary>
public static class RoomOperations
{
    public static readonly RoomOperation<CreateRoomReq, CreateRoomRsp> CreateRoom = new(OpTypeCreateRoom);
    public static readonly RoomOperation<JoinRoomReq, JoinRoomRsp> JoinRoom = new(OpTypeJoinRoom);
    public static readonly RoomOperation<ExitRoomReq, ExitRoomRsp> ExitRoom = new(OpTypeExitRoom);
    public static readonly RoomOperation<StartGameReq, StartGameRsp> StartGame = new(OpTypeStartGame);
    public static readonly RoomOperation<MatchReq, MatchRsp> Match = new(OpTypeMatch);
    public static readonly RoomOperation<CancelMatchReq, CancelMatchRsp> CancelMatch = new(OpTypeCancelMatch);
    public static readonly RoomOperation<GetGameStateReq, GetGameStateRsp> GetGameState = new(OpTypeGetGameState);
    public static readonly RoomOperation<SearchRoomReq, SearchRoomRsp> SearchRoom = new(OpTypeSearchRoom);
    public static readonly RoomOperation<BackToHallReq, BackToHallRsp> BackToHall = new(OpTypeBackToHall);
    public static readonly RoomOperation<ReadyReq, ReadyRsp> Ready = new(OpTypeReady);
    public static readonly RoomOperation<KickReq, KickRsp> Kick = new(OpTypeKick);
    public static readonly RoomOperation<ExchangeSeatReq, ExchangeSeatRsp> ExchangeSeat = new(OpTypeExchangeSeat);
    public static readonly RoomOperation<SetPasswordReq, SetPasswordRsp> SetPassword = new(OpTypeSetPassword);
    public static readonly RoomOperation<GetGamingRoomListReq, GetGamingRoomListRsp> GetGamingRoomList = new(OpTypeGetGamingRoomList);
    public static readonly RoomOperation<OpaqueActionReq, OpaqueActionRsp> OpaqueAction = new(OpTypeOpaqueAction);
    public static readonly RoomOperation<ChangeModeReq, ChangeModeRsp> ChangeMode = new(OpTypeChangeMode);
    public static readonly RoomOperation<ModifySeatStatusReq, ModifySeatStatusRsp> ModifySeatStatus = new(OpTypeModifySeatStatus);
    public static readonly RoomOperation<ChangeLabelReq, ChangeLabelRsp> ChangeLabel = new(OpTypeChangeLabel);
    public static readonly RoomOperation<SetRoomNameReq, SetRoomNameRsp> SetRoomName = new(OpTypeSetRoomName);
    public static readonly RoomOperation<SetPlayerCountReq, SetPlayerCountRsp> SetPlayerCount = new(OpTypeSetPlayerCount);
    public static readonly RoomOperation<ChangeRoomOwnerReq, ChangeRoomOwnerRsp> ChangeRoomOwner = new(OpTypeChangeRoomOwner);
    public static readonly RoomOperation<GetUsersGameStateReq, GetUsersGameStateRsp> GetUsersGameState = new(OpTypeGetUsersGameState);
    public static readonly RoomOperation<SwitchRoomReq, SwitchRoomRsp> SwitchRoom = new(OpTypeSwitchRoom);
    public static readonly RoomOperation<InvitePlayerReq, InvitePlayerRsp> InvitePlayer = new(OpTypeInvitePlayer);
    public static readonly RoomOperation<HandleInvitationReq, HandleInvitationRsp> HandleInvitation = new(OpTypeHandleInvitation);
    public static readonly RoomOperation<SetFollowUidReq, SetFollowUidRsp> SetFollowUid = new(OpTypeSetFollowUid);
    public static readonly RoomOperation<GetRoomStateReq, GetRoomStateRsp> GetRoomState = new(OpTypeGetRoomState);
    public static readonly RoomOperation<FollowUserReq, FollowUserRsp> FollowUser = new(OpTypeFollowUser);
    public static readonly RoomOperation<GrabEmptySeatReq, GrabEmptySeatRsp> GrabEmptySeat = new(OpTypeGrabEmptySeat);
    public static readonly RoomOperation<SetPlayerWatchReq, SetPlayerWatchRsp> SetPlayerWatch = new(OpTypeSetPlayerWatch);
    public static readonly RoomOperation<FetchRoomListReq, FetchRoomListRsp> FetchRoomList = new(OpTypeFetchRoomList);
    public static readonly RoomOperation<UpdateSettingsReq, UpdateSettingsRsp> UpdateSettings = new(OpTypeUpdateSettings);
    public static readonly RoomOperation<BatchUpdateSettingsReq, BatchUpdateSettingsRsp> BatchUpdateSettings = new(OpTypeBatchUpdateSettings);
    public static readonly RoomOperation<SetCustomPropReq, SetCustomPropRsp> SetCustomProp = new(OpTypeSetCustomProp);
    public static readonly RoomOperation<MicOnOffReq, MicOnOffRsp> MicOnOff = new(OpTypeMicOnOff);
    public static readonly RoomOperation<WatchGameReq, WatchGameRsp> WatchGame = new(OpTypeWatchGame);
    public static readonly RoomOperation<PositionUpdateReq, PositionUpdateRsp> PositionUpdate = new(OpTypePositionUpdate);

    public static IReadOnlyList<SocketOperation> All { get; } = TableRows.Of<SocketOperation>(typeof(RoomOperations));
}
