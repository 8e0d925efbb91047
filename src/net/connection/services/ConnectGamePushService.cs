/*
 * Routes the pushes of the match frame, most of them straight to callbacks on Actions. Full
 * snapshots and diffs take another path: both end in Apply, which feeds the bytes to one
 * replicator and then hands its game state to OnGameInfoUpdate. Diffs build on what that
 * replicator already holds, so the order in which pushes are handled matters.
 */
using Google.Protobuf;
using Tovan.Protocol;
using Tovan.StateSync;
using VantorraV2;

namespace Tovan.Vantorra.Network;

/// <summary>Hears what happens in a match, and keeps the client's copy of the match's state.</summary>
public sealed class ConnectGamePushService : ConnectPushService<PushBody>
{
    /// <summary>
    /// Holds the state since the last snapshot. It is not readonly, because each full push puts a
    /// new one in its place.
    /// </summary>
    private GameReplicator _replicator = new();

    public ConnectGamePushService()
        : base(PushFrames.Match, static push => push as PushBody, static body => body.PushType)
    {
        Route(MatchPushes.FullGameInfo, OnPushAllGameInfo);
        Route(MatchPushes.GameDiff, push => Apply(push.DiffData, isFull: false));
        Route(MatchPushes.PlayerPosition, push => Actions.OnPlayerPositionUpdate?.Invoke(push));
        Route(MatchPushes.OpaqueAction, push => Actions.OnOpaqueActionUpdate?.Invoke(push));
        Route(MatchPushes.BroadCastInfo, push => Actions.OnBroadcast?.Invoke(push));
        Route(MatchPushes.TeammatePk, push => Actions.OnTeammatePK?.Invoke(push));
        Route(MatchPushes.PrepareBindAi, push => Actions.OnParepareBindAi?.Invoke(push));
        Route(MatchPushes.InviteFollow, push => Actions.OnInviteFollow?.Invoke(push));
        Route(MatchPushes.InviteFollowResult, push => Actions.OnInviteFollowResult?.Invoke(push));
        Route(MatchPushes.DebugString, push => Actions.OnDebugString?.Invoke(push));
        Route(MatchPushes.GetGold, push => Actions.OnGetGold?.Invoke(push));
        Route(MatchPushes.KickedFromFollowGroup, push => Actions.OnKickedFromFollowGroup?.Invoke(push));
        Route(MatchPushes.BroadcastFollowGroupData, push => Actions.OnBroadcastFollowGroupData?.Invoke(push));
        Route(MatchPushes.GetMoney, push => Actions.OnPushGetMoney?.Invoke(push));
        Route(MatchPushes.RejectFreeRoamPkRequest, push => Actions.OnPushRejectFreeRoamPkRequest?.Invoke(push));
        Route(MatchPushes.FreeRoamPkResult, push => Actions.OnPushFreeRoamPkResult?.Invoke(push));
        Route(MatchPushes.RequestExchangeFollowTeamLeader, push => Actions.OnPushRequestExchangeFollowTeamLeader?.Invoke(push));
        Route(MatchPushes.RejectExchangeFollowTeamLeader, push => Actions.OnPushRejectExchangeFollowTeamLeader?.Invoke(push));
        Route(MatchPushes.FollowGroupThumbUp, push => Actions.OnPushFollowGroupThumbUp?.Invoke(push));
        Route(MatchPushes.BroadcastNearby, push => Actions.OnBroadcastNearby?.Invoke(push));
    }

    /// <summary>
    /// Starts from an empty replicator, so nothing that earlier diffs left can mix with the
    /// snapshot. The old state is gone even if the new bytes then fail to apply.
    /// </summary>
    private void OnPushAllGameInfo(PushFullGameInfo push)
    {
        _replicator = new GameReplicator();
        Apply(push.FullData, isFull: true);
    }

    /// <summary>
    /// The bytes are applied the same way in both cases; isFull only tells listeners whether they
    /// see a new snapshot or a change.
    /// </summary>
    private void Apply(ByteString diff, bool isFull)
    {
        switch (_replicator.ApplyDiffBuffer(diff.ToByteArray()))
        {
            case DiffError.None:
                Actions.OnGameInfoUpdate?.Invoke(_replicator.Game(), isFull);
                break;
            // Listeners hear nothing and the connection stays up; the next full push replaces the
            // replicator anyway.
            case DiffError.NeedsSnapshot:
                break;
            case var error:
                // Joining anew brings a fresh snapshot, and nothing else does.
                Kernel.Log.Error("The state of the match could not be read: {0}", error);
                Connection.StartReconnect();
                break;
        }
    }
}
