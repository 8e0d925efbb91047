/*
 * Fills the base class's route table in the constructor; from then on the inherited OnServerPush
 * finds the row for each push in the lobby API frame. Invitations and their replies go out through
 * Actions, the rest as kernel events.
 */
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
        Route(LobbyPushes.HotDot, NetEvent.HotDotPush);
        Route(LobbyPushes.ItemChange, NetEvent.UpdateItemChange);
        Route(LobbyPushes.Kick, NetEvent.VantorraKickPush);
        // The kind alone is enough here: a missing record reaches listeners as an empty one, where
        // Route would drop the push.
        RouteBare(LobbyPushes.FriendListChange, NetEvent.FriendListChangePush);
        Route(LobbyPushes.UserInfoUpdate, NetEvent.HallRoomTeammateUserInfoUpdate);
        Route(LobbyPushes.ResponseFriendRequest, NetEvent.ResponseFriendRequestPush);
        Route(LobbyPushes.UnlockGameFailed, NetEvent.UnlockGameFailedPush);
    }
}
