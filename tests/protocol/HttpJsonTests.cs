/*
 * Checks how the HTTP messages turn into JSON and back. ProtoJson.Write must give the exact text,
 * spaces and field order included, and ProtoJson.TryRead must take what a server may reply.
 * Written samples sit in one dictionary keyed by their expected text, from which the theory draws
 * its rows. The remaining tests feed reply texts to TryRead, which reports failure by returning
 * false with an error rather than by throwing.
 */
using Google.Protobuf;
using Pb;
using VantorraV2.Http.PeripheralSystem.Activity;
using VantorraV2.Http.PeripheralSystem.Debug;
using VantorraV2.Http.PeripheralSystem.Friend;
using VantorraV2.Http.PeripheralSystem.Global;
using VantorraV2.Http.PeripheralSystem.Home;
using VantorraV2.Http.PeripheralSystem.User;
using UserBaseInfo = VantorraV2.Http.PeripheralSystem.Global.UserBaseInfo;

namespace Tovan.Protocol.Tests;

public class HttpJsonTests
{
    /// <summary>
    /// The key is the expected text and the value the message it stands for. Fields at their
    /// default are left out, yet a submessage that is set stays even when empty ("RankLevel": { }),
    /// as does a zero inside a map. 64-bit numbers are quoted ("5"), 32-bit ones are not, and enum
    /// fields go by name. Entries are set through the indexer, so a second one with the same text
    /// would silently replace the first.
    /// </summary>
    private static readonly Dictionary<string, IMessage> Messages = new()
    {
        ["{ }"] = new HeartbeatCs(),
        ["""{ "CarId": 7 }"""] = new BuyCarInGarageCs { CarId = 7 },
        ["""{ "CarId": -3, "WithGuidePrice": true }"""] = new BuyCarInGarageCs { CarId = -3, WithGuidePrice = true },
        ["""{ "UidsInRoom": [ 7, 9 ] }"""] = new NotifyPlayerUpdateInRoomCs { UidsInRoom = { 7, 9 } },
        ["""{ "HotDotMap": { "1": 0, "2": 3 } }"""] = new HotDotInfo { HotDotMap = { [1] = 0, [2] = 3 } },
        ["""{ "UserBaseInfo": { "Uid": 7, "Gender": 1 }, "RankLevel": { }, "NextUpdateNicknameTimestampMs": "5" }"""] = new UserInfo
        {
            UserBaseInfo = new UserBaseInfo { Uid = 7, Gender = 1 },
            RankLevel = new RankingLevelInfo(),
            NextUpdateNicknameTimestampMs = 5,
        },
        ["""{ "UserBaseInfo": { "Uid": 7, "HeadImg": "3", "Gender": 2, "DisplayedCar": 5 }, "ThirdPartyList": [ { "ThirdType": 1 } ], "RankLevel": { "Score": 10, "Level": 2 }, "NextUpdateNicknameTimestampMs": "5" }"""] = new UserEntireInfo
        {
            UserBaseInfo = new UserBaseInfo { Uid = 7, HeadImg = "3", Gender = 2, DisplayedCar = 5 },
            ThirdPartyList = { new ThirdPartyInfo { ThirdType = 1 } },
            RankLevel = new RankingLevelInfo { Score = 10, Level = 2 },
            NextUpdateNicknameTimestampMs = 5,
        },
        ["""{ "RankType": 1 }"""] = new FetchRankingLevelRankCs { RankType = 1 },
        ["""{ "Level": 2 }"""] = new UpdateGameRecordPublicLevelCs { Level = (int)GameRecordPublicLevelType.Private },
        ["""{ "Uid": "7" }"""] = new GetTencentUserSigCs { Uid = "7" },
        ["""{ "Options": [ "卡顿，帧率低", "其他" ] }"""] = new UploadFeedbackCs { Options = { "卡顿，帧率低", "其他" } },
        ["""{ "Id": 7, "Index": 3 }"""] = new SignInCs { Id = 7, Index = 3 },
        ["""{ "Second": "-5" }"""] = new SetPlayerDeltaTimeCs { Second = -5 },
        ["""{ "Token": "t" }"""] = new LoginGoogleCs { Token = "t" },
        ["""{ "Uid": -1 }"""] = new LoginDebugCs { Uid = -1 },
        ["""{ "State": 2, "Params": [ 1, 4 ], "GameMode": 100003 }"""] = new ReportPlayerStateCs { State = (int)UserIdleBusyState.InTeam, Params = { 1, 4 }, GameMode = 100003 },
        ["""{ "TargetUid": 8, "GameMode": 100003, "Rid": 42, "InviteType": "“邀请好友”" }"""] = new InviteFriendForGameCs { TargetUid = 8, GameMode = 100003, Rid = 42, InviteType = "“邀请好友”" },
        ["""{ "command": 3, "errorCode": "ErrorCodeSessionError", "params": [ "a" ] }"""] = new ErrorSc { Command = 3, ErrorCode = ErrorCode.SessionError, Params = { "a" } },
        ["""{ "Data": "a\u00011\u0001b\u0001\u003c\u003e\"\\\b\t\n\f\r\u007f\u2028\ufeff\ud83d\ude97é" }"""] = new SaveCustomDataCs { Data = "a\u00011\u0001b\u0001<>\"\\\b\t\n\f\r\u007f\u2028\ufeff\ud83d\ude97é" },
    };

    /// <summary>
    /// Only the text is handed to the theory, which names the test case by it; the message is
    /// looked up again by that key.
    /// </summary>
    public static TheoryData<string> Texts => new(Messages.Keys);

    [Theory]
    [MemberData(nameof(Texts))]
    public void Messages_are_posted_in_the_servers_layout_and_read_back(string text)
    {
        var message = Messages[text];

        Assert.Equal(text, ProtoJson.Write(message));
        // Reading back goes through the library's own parser, not ProtoJson, so a mistake shared
        // by our writer and reader can't hide. That parser also rejects unknown field names.
        Assert.Equal(message, JsonParser.Default.Parse(text, message.Descriptor));
    }

    [Fact]
    public void Half_a_character_at_the_end_of_a_nickname_does_not_stop_the_request() =>
        Assert.Equal("{ \"Nickname\": \"fast\ufffd\" }", ProtoJson.Write(new UpdateUserInfoCs { Nickname = "fast\ud83d" }));

    /// <summary>
    /// Empty text and a bare null count as an empty reply. Unknown fields are skipped with all they
    /// contain, and null leaves a known field unset. In the last row "rankingChange" does not match
    /// "RankingChange", so its Score must not show up in the reply.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData("""{ "Unknown": { "deep": [ 1, { "er": null } ] }, "RankingChange": null }""")]
    [InlineData("""{ "rankingChange": { "Score": 1 } }""")] // names are told apart by case
    public void Replies_without_known_content_are_empty_messages(string text)
    {
        Assert.True(ProtoJson.TryRead<FetchRankingChangeSc>(text, out var reply, out _));
        Assert.Equal(new FetchRankingChangeSc(), reply);
    }

    /// <summary>
    /// A 64-bit field is accepted both bare and quoted, and the fields may come in either order.
    /// The rows swap both, so each field is read once in each form.
    /// </summary>
    [Theory]
    [InlineData("""{ "ServerTimestampMs": 1700000000123, "ZeroTimestampMs": "1700000000000" }""")]
    [InlineData("""{ "ZeroTimestampMs": 1700000000000, "ServerTimestampMs": "1700000000123" }""")]
    public void Times_arrive_as_numbers_or_as_text(string text)
    {
        Assert.True(ProtoJson.TryRead<FetchSignInActivityInfoSc>(text, out var reply, out _));
        Assert.Equal((1700000000000, 1700000000123), (reply.ZeroTimestampMs, reply.ServerTimestampMs));
    }

    [Fact]
    public void Duels_won_are_spelt_differently_in_a_record_and_in_its_details()
    {
        // The 9s are decoys: a reader that mixed up the two spellings would return 9 in place of 3
        // for the record or 2 for the detail.
        const string text = """{ "PkWimTimes": 3, "PkWinTimes": 9, "Detail": [ { "PkWimTimes": 9, "PkWinTimes": 2 } ] }""";

        Assert.True(ProtoJson.TryRead<GameRecordInfo>(text, out var record, out _));
        Assert.Equal((3, 2), (record.PkWimTimes, record.Detail[0].PkWinTimes));
    }

    /// <summary>
    /// The code is read under "errorCode" and "error_code", as a name or as a number. A number the
    /// enum doesn't declare, such as 101, is kept as it is, and a null reply leaves the code at 0.
    /// </summary>
    [Theory]
    [InlineData("""{"command":3,"errorCode":"ErrorCodeSessionError","params":["a"]}""", 8)]
    [InlineData("""{"error_code":101,"extra":1}""", 101)] // the server's own, outside the declared set
    [InlineData("null", 0)]
    public void Failed_calls_tell_their_reason(string text, int reason)
    {
        Assert.True(ProtoJson.TryRead<ErrorSc>(text, out var error, out _));
        Assert.Equal(reason, (int)error.ErrorCode);
    }

    /// <summary>
    /// Covers text that is not one whole JSON object (only lowercase null is let through) and
    /// values that don't fit their field: 2147483648 is one more than an int holds, 1.5 is not
    /// whole, and 1 is no boolean.
    /// </summary>
    [Theory]
    [InlineData("NULL")]
    [InlineData("[]")]
    [InlineData("{")]
    [InlineData("{} {}")]
    [InlineData("<html>502</html>")]
    [InlineData("""{ "CarId": "seven" }""")]
    [InlineData("""{ "CarId": 1.5 }""")]
    [InlineData("""{ "CarId": 2147483648 }""")]
    [InlineData("""{ "WithGuidePrice": 1 }""")]
    [InlineData("""{ "CarId": "\ud83d" }""")]
    public void Unreadable_text_is_an_error_value(string text)
    {
        Assert.False(ProtoJson.TryRead<BuyCarInGarageCs>(text, out var message, out var error));
        Assert.Null(message);
        Assert.NotEmpty(error);
    }

    /// <summary>
    /// Both rows put the repeated part inside a single quoted string under an unknown field. The
    /// first makes the text longer than MaxLength; the second holds MaxValues commas and must be
    /// refused although JSON sees just one string there.
    /// </summary>
    [Theory]
    [InlineData("x", MessageLimits.MaxLength)]
    [InlineData("1,", MessageLimits.MaxValues)]
    public void Oversized_replies_are_an_error_value(string part, int times)
    {
        // With two dollar signs, double braces mark the inserted part and single braces are plain
        // JSON.
        var text = $$"""{ "Unknown": [ "{{string.Concat(Enumerable.Repeat(part, times))}}" ] }""";

        Assert.False(ProtoJson.TryRead<FetchHotDotSc>(text, out _, out var error));
        // The error has to name the message type, so that a log line tells which reply was
        // refused.
        Assert.Contains(nameof(FetchHotDotSc), error);
    }
}
