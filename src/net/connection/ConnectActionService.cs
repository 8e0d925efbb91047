using Pb;
using Room;
using VantorraV2;

namespace Tovan.Vantorra.Network;

/// <summary>What a connection tells the game, one callback for each kind of news. Any number may listen to each.</summary>
public sealed class ConnectActionService
{
    // From a match.

    /// <summary>The state of the match changed; true with a new copy, false when the same copy was brought up to date.</summary>
    public Action<Game, bool>? OnGameInfoUpdate;

    public Action<PushPlayerPosition>? OnPlayerPositionUpdate;
    public Action<PushOpaqueAction>? OnOpaqueActionUpdate;
    public Action<PushBroadcast>? OnBroadcast;
    public Action<PushBroadcastNearby>? OnBroadcastNearby;
    public Action<PushTeammatePk>? OnTeammatePK;
    public Action<PushInviteFollow>? OnInviteFollow;
    public Action<PushInviteFollowResult>? OnInviteFollowResult;
    public Action<PushDebugString>? OnDebugString;
    public Action<PushGetGold>? OnGetGold;
    public Action<PushKickedFromFollowGroup>? OnKickedFromFollowGroup;
    public Action<PushBroadcastFollowGroupData>? OnBroadcastFollowGroupData;
    public Action<PushRejectFreeRoamPkRequest>? OnPushRejectFreeRoamPkRequest;
    public Action<PushFreeRoamPkResult>? OnPushFreeRoamPkResult;
    public Action<PushRequestExchangeFollowTeamLeader>? OnPushRequestExchangeFollowTeamLeader;
    public Action<PushRejectExchangeFollowTeamLeader>? OnPushRejectExchangeFollowTeamLeader;
    public Action<PushFollowGroupThumbUp>? OnPushFollowGroupThumbUp;
    public Action<PushGetMoney>? OnPushGetMoney;
    public Action<PushPrepareBindAi>? OnParepareBindAi;

    /// <summary>The match lets the player in, or refuses. Nothing comes when it stays silent to the end.</summary>
    public Action<bool>? OnEnterGame;

    // From the lobby.

    public Action<RoomInfo>? OnRoomInfoChange;

    /// <summary>Game mode, and whether the player comes back to a room that he was in.</summary>
    public Action<int, bool>? OnJoinRoom;

    public Action? OnSyncNoRoom;

    /// <summary>Uid, as in all others with a lone number that say nothing else.</summary>
    public Action<int>? OnExitRoom;

    public Action<int>? OnEnterRoom;
    public Action<int>? OnRoomKick;

    /// <summary>Uid, and whether that player is ready now.</summary>
    public Action<int, bool>? OnReady;

    public Action<MatchAssignmentPush>? OnMatchAssignmentPush;
    public Action<StartGamePush>? OnStartGame;
    public Action<SettingsUpdatePush>? OnSettingUpdate;

    /// <summary>Milliseconds at which matching began.</summary>
    public Action<long>? OnStartMatch;

    /// <summary>Reason; 0 when the owner cancelled.</summary>
    public Action<int>? OnCancelMatch;

    public Action? OnMatchRoomRelease;
    public Action<string>? OnOpaqueAction;
    public Action<VantorraReceiveInvitationForGamePush>? OnGetInvitationForGame;
    public Action<VantorraResponseInvitationForGamePush>? OnGetReplyForGameInvitation;

    // From both.

    /// <summary>Milliseconds until the heartbeat was answered or given up.</summary>
    public Action<long>? OnHeartBeat;
}
