using Room;

namespace Tovan.Protocol.Tests;

public class RoomOperationsTests
{
    [Fact]
    public void Every_operation_and_push_has_its_row()
    {
        Assert.Equal(Enum.GetValues<RoomOpType>().Skip(1), RoomOperations.All.Select(operation => (RoomOpType)operation.Type));
        Assert.Equal(Enum.GetValues<RoomPushType>().Skip(1), RoomPushes.All.Select(push => (RoomPushType)push.Type));
    }

    [Fact]
    public void Requests_sit_at_their_operation_and_only_three_replies_elsewhere()
    {
        Assert.All(RoomOperations.All, operation => Assert.Equal(operation.Type, operation.RequestField.FieldNumber));
        Assert.All(RoomOperations.All, operation => Assert.Equal(operation.RequestField.Name, operation.ReplyField.Name));
        Assert.Equal([(2, 4), (3, 2), (4, 3)], RoomOperations.All
            .Select(operation => (operation.Type, operation.ReplyField.FieldNumber))
            .Where(numbers => numbers.Item1 != numbers.Item2));
    }

    [Fact]
    public void Push_types_and_event_fields_are_numbered_apart() => Assert.Equal(
        [3, 4, 5, 2, 6, 7, 8, 13, 14, 9, 11, 12, .. Enumerable.Range(15, 14), 29, 30],
        RoomPushes.All.Take(28).Select(push => push.Field.FieldNumber));
}
