using Matchmaker;

namespace Tovan.Protocol;

/// <summary>Everything one can ask of the matchmaker on the lobby socket.</summary>
public static class MatchmakerOperations
{
    public static readonly MatchmakerOperation<MatchReq, MatchRsp> Match = new(MatchMakerOpType.Match);
    public static readonly MatchmakerOperation<CancelMatchReq, CancelMatchRsp> CancelMatch = new(MatchMakerOpType.CancelMatch);
    public static readonly MatchmakerOperation<CheckInMatchReq, CheckInMatchRsp> CheckInMatch = new(MatchMakerOpType.CheckInMatch);
    public static readonly MatchmakerOperation<QueryBackFillReq, QueryBackFillRsp> QueryBackFill = new(MatchMakerOpType.QueryBackFill);

    public static IReadOnlyList<SocketOperation> All { get; } = TableRows.Of<SocketOperation>(typeof(MatchmakerOperations));
}
