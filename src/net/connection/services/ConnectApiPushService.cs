using Pb;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>Hears what concerns the signed-in player apart from rooms, matching and chat.</summary>
public sealed class ConnectApiPushService : ConnectPushService<VantorraPushBody>
{
    public ConnectApiPushService()
        : base(PushFrames.LobbyApi, static push => push as VantorraPushBody, static body => body.PushType)
    {
        Route(LobbyPushes.ReceiveInvitationForGame, push => Actions.OnGetInvitationForGame?.Invoke(push));
        Route(LobbyPushes.ResponseInvitationForGame, push => Actions.OnGetReplyForGameInvitation?.Invoke(push));
        Route(LobbyPushes.HotDot, UIEventName.HotDotPush);
        Route(LobbyPushes.ItemChange, UIEventName.UpdateItemChange);
        Route(LobbyPushes.Kick, UIEventName.VantorraKickPush);
        RouteBare(LobbyPushes.FriendListChange, UIEventName.FriendListChangePush);
        Route(LobbyPushes.UserInfoUpdate, UIEventName.HallRoomTeammateUserInfoUpdate);
        Route(LobbyPushes.ResponseFriendRequest, UIEventName.ResponseFriendRequestPush);
        Route(LobbyPushes.UnlockGameFailed, UIEventName.UnlockGameFailedPush);
    }
}
