using Matchmaker;
using Shared;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>Hears when a player who waits alone has a match.</summary>
public sealed class ConnectMatchPushService : ConnectPushService<MatchMakerPushBody>
{
    public ConnectMatchPushService()
        : base(PushFrames.Matchmaker, static push => (push as QuorvoPushBody)?.MatchMaker, static matching => matching.Type) =>
        RouteBare(MatchmakerPushes.MatchAssignment, NetEvent.MatchAssignmentSuccess);
}
