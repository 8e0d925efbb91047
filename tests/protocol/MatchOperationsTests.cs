/*
 * Keeps the operation and push tables of the match, session, matchmaker and chat services in step
 * with their enums and envelopes. An operation's type doubles as the field number of its request
 * and reply, so a wrong row would put a message into another operation's field. Pushes follow that
 * rule only for a match.
 */
using Chat;
using Head;
using Matchmaker;

namespace Tovan.Protocol.Tests;

public class MatchOperationsTests
{
    /// <summary>Bind and heartbeat are the session service's, push marks the head of a push.</summary>
    private static readonly VantorraV2.OpType[] WithoutEnvelopeField =
    [
        VantorraV2.OpType.OpTypeUndefined, VantorraV2.OpType.OpTypeBind, VantorraV2.OpType.OpTypeHeartbeat, VantorraV2.OpType.OpTypePush,
    ];

    [Fact]
    public void Every_operation_has_its_row()
    {
        // Both sides are compared in order. Enum.GetValues sorts by value, so the rows must stand
        // in ascending order of type.
        Assert.Equal(Enum.GetValues<VantorraV2.OpType>().Except(WithoutEnvelopeField).Cast<int>(), Types(MatchOperations.All));
        // Skip(1) drops the lowest enum value, which has no row. For chat SkipLast(1) drops the
        // highest as well.
        Assert.Equal(Enum.GetValues<SessionOpType>().Skip(1).Cast<int>(), Types(SessionOperations.All));
        Assert.Equal(Enum.GetValues<MatchMakerOpType>().Skip(1).Cast<int>(), Types(MatchmakerOperations.All));
        Assert.Equal(Enum.GetValues<OpType>().Skip(1).SkipLast(1).Cast<int>(), Types(ChatOperations.All));
    }

    [Fact]
    public void Requests_and_replies_sit_at_their_operation() => Assert.All(
        [.. MatchOperations.All, .. SessionOperations.All, .. MatchmakerOperations.All, .. ChatOperations.All],
        operation =>
        {
            Assert.Equal(operation.Type, operation.RequestField.FieldNumber);
            Assert.Equal(operation.Type, operation.ReplyField.FieldNumber);
            // Equal names catch a request and a reply taken from different operations.
            Assert.Equal(operation.RequestField.Name, operation.ReplyField.Name);
        });

    [Fact]
    public void Every_push_has_its_row_and_those_of_a_match_sit_at_their_type()
    {
        Assert.Equal(Enum.GetValues<VantorraV2.PushType>().Skip(1).Cast<int>(), MatchPushes.All.Select(push => push.Type));
        Assert.All(MatchPushes.All, push => Assert.Equal(push.Type, push.Field.FieldNumber));
        // Here the field number is the type plus one. Only the first rows are pinned, three for
        // chat and one for the matchmaker.
        Assert.Equal([(1, 2), (2, 3), (3, 4)], ChatPushes.All.Take(3).Select(push => (push.Type, push.Field.FieldNumber)));
        Assert.Equal([(1, 2)], MatchmakerPushes.All.Take(1).Select(push => (push.Type, push.Field.FieldNumber)));
    }

    /// <summary>
    /// Takes the base type, so that the tables of all four services can be passed in.
    /// </summary>
    private static IEnumerable<int> Types(IEnumerable<SocketOperation> operations) => operations.Select(operation => operation.Type);
}
