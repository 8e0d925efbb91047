using Pb;

namespace Tovan.Protocol;

/// <summary>Everything the lobby server tells a signed-in player unasked, apart from rooms, matching and chat.</summary>
public static class LobbyPushes
{
    public static readonly PushEvent<VantorraPushBody, VantorraReceiveInvitationForGamePush> ReceiveInvitationForGame = new((int)PushType.ReceiveInvitationForGame);
    public static readonly PushEvent<VantorraPushBody, VantorraResponseInvitationForGamePush> ResponseInvitationForGame = new((int)PushType.ResponseInvitationForGame);
    public static readonly PushEvent<VantorraPushBody, VantorraHotDotPush> HotDot = new((int)PushType.HotDot);
    public static readonly PushEvent<VantorraPushBody, VantorraItemChangePush> ItemChange = new((int)PushType.ItemChange);
    public static readonly PushEvent<VantorraPushBody, VantorraUserBlockPush> BlockUser = new((int)PushType.BlockUser);
    public static readonly PushEvent<VantorraPushBody, VantorraKickPush> Kick = new((int)PushType.Kick);
    public static readonly PushEvent<VantorraPushBody, VantorraFriendListChangePush> FriendListChange = new((int)PushType.FriendListChange);
    public static readonly PushEvent<VantorraPushBody, VantorraUserInfoUpdatePush> UserInfoUpdate = new((int)PushType.UserInfoUpdate);
    public static readonly PushEvent<VantorraPushBody, VantorraResponseFriendRequestPush> ResponseFriendRequest = new((int)PushType.ResponseFriendRequest);
    public static readonly PushEvent<VantorraPushBody, VantorraUnlockGameFailedPush> UnlockGameFailed = new((int)PushType.UnlockGameFailed);

    public static IReadOnlyList<PushEvent> All { get; } = TableRows.Of<PushEvent>(typeof(LobbyPushes));
}
