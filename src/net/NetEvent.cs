using Chat;
using Pb;
using Room;
using Tovan.Core;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.Global;
using UserBaseInfo = VantorraV2.Http.PeripheralSystem.Global.UserBaseInfo;

namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The named events that carry a message of the servers.</summary>
public static class NetEvent
{
    public static readonly GameEvent<PushGetGold> GET_GOLD = new();
    public static readonly GameEvent<PushGetMoney> GET_MONEY = new();
    public static readonly GameEvent<FriendRequestInfo> FRIEND_REQ_INVITATION = new();
    public static readonly GameEvent<VantorraHotDotPush> HotDotPush = new("UI_HotDotPush");
    public static readonly GameEvent<GetGameStateRsp> GetGameStateSuccess = new("UI_GetGameStateSuccess");
    public static readonly GameEvent<UserBaseInfo> UpdateAvatarAftarDownloadBaseInfo = new("UI_UpdateAvatarAftarDownloadBaseInfo");
    public static readonly GameEvent<VantorraItemChangePush> UpdateItemChange = new();
    public static readonly GameEvent<ChatWorldMsg, int> ChatWorldMsgChangePush = new(); // message, pushType
    public static readonly GameEvent<ChatRoomMsg, int> ChatRoomMsgChangePush = new(); // message, pushType
    public static readonly GameEvent<ChatPrivateMsg, int> ChatPrivateMsgChangePush = new(); // message, pushType
    public static readonly GameEvent<VantorraFriendListChangePush> FriendListChangePush = new();
    public static readonly GameEvent<VantorraResponseFriendRequestPush> ResponseFriendRequestPush = new("RejectFriendRequestPush");
    public static readonly GameEvent<VantorraResponseInvitationForGamePush> GetReplyForGameInvitationPush = new("UI_GetReplyForGameInvitationPush");
    public static readonly GameEvent<VantorraReceiveInvitationForGamePush> GetInvitationForGame = new("UI_GetInvitationForGame");
    public static readonly GameEvent<Matchmaker.MatchAssignmentPush> MatchAssignmentSuccess = new("UI_MatchAssignmentSuccess");
    public static readonly GameEvent<MatchAssignmentPush> MatchAssignmentSuccessRoom = new("UI_MatchAssignmentSuccessRoom");
    public static readonly GameEvent<VantorraUserInfoUpdatePush> HallRoomTeammateUserInfoUpdate = new("UI_HallRoomTeammateUserInfoUpdate");
    public static readonly GameEvent<VantorraUnlockGameFailedPush> UnlockGameFailedPush = new("UI_UnlockGameFailedPush");
    public static readonly GameEvent<VantorraKickPush> VantorraKickPush = new();
}
