using Matchmaker;

namespace Tovan.Protocol;

/// <summary>What the matchmaker tells a player who waits for a match.</summary>
public static class MatchmakerPushes
{
    public static readonly PushEvent<MatchMakerPushBody, MatchAssignmentPush> MatchAssignment = new((int)MatchMakerPushType.MatchAssignment);

    public static IReadOnlyList<PushEvent> All { get; } = TableRows.Of<PushEvent>(typeof(MatchmakerPushes));
}
