using VantorraV2;
using static VantorraV2.PushType;

namespace Tovan.Protocol;

/// <summary>Everything the match server tells the players of a match unasked.</summary>
public static class MatchPushes
{
    public static readonly PushEvent<PushBody, PushFullGameInfo> FullGameInfo = new((int)PushTypeFullGameInfo);
    public static readonly PushEvent<PushBody, PushGameDiff> GameDiff = new((int)PushTypeGameDiff);
    public static readonly PushEvent<PushBody, PushPlayerPosition> PlayerPosition = new((int)PushTypePlayerPosition);
    public static readonly PushEvent<PushBody, PushOpaqueAction> OpaqueAction = new((int)PushTypeOpaqueAction);
    public static readonly PushEvent<PushBody, PushBroadcast> BroadCastInfo = new((int)PushTypeBroadCastInfo);
    public static readonly PushEvent<PushBody, PushTeammatePk> TeammatePk = new((int)PushTypeTeammatePk);
    public static readonly PushEvent<PushBody, PushSkillEffect> SkillEffect = new((int)PushTypeSkillEffect);
    public static readonly PushEvent<PushBody, PushPrepareBindAi> PrepareBindAi = new((int)PushTypePrepareBindAi);
    public static readonly PushEvent<PushBody, PushInviteFollow> InviteFollow = new((int)PushTypeInviteFollow);
    public static readonly PushEvent<PushBody, PushInviteFollowResult> InviteFollowResult = new((int)PushTypeInviteFollowResult);
    public static readonly PushEvent<PushBody, PushDebugString> DebugString = new((int)PushTypeDebugString);
    public static readonly PushEvent<PushBody, PushGetGold> GetGold = new((int)PushTypeGetGold);
    public static readonly PushEvent<PushBody, PushKickedFromFollowGroup> KickedFromFollowGroup = new((int)PushTypeKickedFromFollowGroup);
    public static readonly PushEvent<PushBody, PushBroadcastFollowGroupData> BroadcastFollowGroupData = new((int)PushTypeBroadcastFollowGroupData);
    public static readonly PushEvent<PushBody, PushUnitPosition> UnitPosition = new((int)PushTypeUnitPosition);
    public static readonly PushEvent<PushBody, PushGetMoney> GetMoney = new((int)PushTypeGetMoney);
    public static readonly PushEvent<PushBody, PushRejectFreeRoamPkRequest> RejectFreeRoamPkRequest = new((int)PushTypeRejectFreeRoamPkRequest);
    public static readonly PushEvent<PushBody, PushFreeRoamPkResult> FreeRoamPkResult = new((int)PushTypeFreeRoamPkResult);
    public static readonly PushEvent<PushBody, PushRequestExchangeFollowTeamLeader> RequestExchangeFollowTeamLeader = new((int)PushTypeRequestExchangeFollowTeamLeader);
    public static readonly PushEvent<PushBody, PushRejectExchangeFollowTeamLeader> RejectExchangeFollowTeamLeader = new((int)PushTypeRejectExchangeFollowTeamLeader);
    public static readonly PushEvent<PushBody, PushFollowGroupThumbUp> FollowGroupThumbUp = new((int)PushTypeFollowGroupThumbUp);
    public static readonly PushEvent<PushBody, PushBroadcastNearby> BroadcastNearby = new((int)PushTypeBroadcastNearby);

    public static IReadOnlyList<PushEvent> All { get; } = TableRows.Of<PushEvent>(typeof(MatchPushes));
}
