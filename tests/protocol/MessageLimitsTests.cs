/*
 * Exercises the bounds ProtoBinary.TryRead puts on incoming bytes: MaxLength for the size and
 * MaxValues for how many values a message may hold. Input at the bound is read, and input beyond
 * it, like malformed input, yields false, no message and an error naming the type. The refusals
 * share AssertRefused.
 */
using Chat;
using Google.Protobuf;
using VantorraV2;

namespace Tovan.Protocol.Tests;

public class MessageLimitsTests
{
    [Fact]
    public void Long_report_is_read_and_an_endless_one_refused()
    {
        const int valuesPerRecord = 2; // itself and its score
        ReportEvaluationRecordReq report = new();
        // MaxValues / 2 records at two values each fill the limit; the empty record added later
        // counts as one more and tips it over.
        report.RecordList.AddRange(Enumerable.Repeat(new EvaluationRecord { Score = 1 }, MessageLimits.MaxValues / valuesPerRecord));

        Assert.True(ProtoBinary.TryRead<ReportEvaluationRecordReq>(report.ToByteArray(), out var read, out _));
        Assert.Equal(report, read);

        report.RecordList.Add(new EvaluationRecord());
        AssertRefused<ReportEvaluationRecordReq>(report.ToByteArray());
    }

    /// <summary>
    /// The list lies one message below the push body. A count of top-level fields alone would see
    /// only a few values.
    /// </summary>
    [Fact]
    public void Lists_inside_messages_count()
    {
        PushBroadcast broadcast = new() { Targets = { Enumerable.Repeat(1, MessageLimits.MaxValues) } };

        AssertRefused<PushBody>(MatchPushes.BroadCastInfo.Wrap(broadcast).ToByteArray());
    }

    [Fact]
    public void State_snapshots_are_one_value_up_to_the_greatest_length()
    {
        // The 100 bytes spared leave room for the field's key and length. However long, the data
        // counts as one value, so only MaxLength applies.
        PushFullGameInfo snapshot = new() { FullData = ByteString.CopyFrom(new byte[MessageLimits.MaxLength - 100]) };
        Assert.True(ProtoBinary.TryRead<PushFullGameInfo>(snapshot.ToByteArray(), out _, out _));

        snapshot.FullData = ByteString.CopyFrom(new byte[MessageLimits.MaxLength]);
        AssertRefused<PushFullGameInfo>(snapshot.ToByteArray());
    }

    /// <summary>
    /// In order: five bytes are announced and one follows; a varint runs to eleven bytes where ten
    /// is the most; 0C ends a group in field 1; 00 names field 0, which is not allowed.
    /// </summary>
    [Theory]
    [InlineData("0A 05 08")] // ends within a message
    [InlineData("08 FF FF FF FF FF FF FF FF FF FF 01")] // a number without end
    [InlineData("0C")] // closes what was never opened
    [InlineData("00")] // no field at all
    public void Broken_bytes_are_an_error_and_no_exception(string hex) => AssertRefused<SyncRoomMsgRsp>(Hex.Bytes(hex));

    [Fact]
    public void Bottomless_nesting_is_refused()
    {
        // 7B is 15 * 8 + 3, the start of a group in field 15. Following 10,000 of them by
        // recursion could exhaust the stack, which .NET can't catch.
        const byte openUnknownGroup = 0x7B;
        AssertRefused<SyncRoomMsgRsp>([.. Enumerable.Repeat(openUnknownGroup, 10_000)]);
    }

    private static void AssertRefused<T>(byte[] bytes) where T : class, IMessage<T>, new()
    {
        Assert.False(ProtoBinary.TryRead<T>(bytes, out var message, out var error));
        Assert.Null(message);
        Assert.Contains(new T().Descriptor.FullName, error);
    }
}
