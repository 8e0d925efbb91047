/*
 * Pins the bytes of room messages, along with two account messages that share the binary schema.
 * RoomOperations and RoomPushes put a message into its envelope, and Hex.Fits compares it with the
 * expected hex both ways. Further tests cover mixed list forms and fields this schema doesn't
 * declare.
 */
using Google.Protobuf;
using Room;
using VantorraV2.Http.PeripheralSystem.User;

namespace Tovan.Protocol.Tests;

public class RoomMessagesTests
{
    /// <summary>
    /// ASCII of "auto_join_pk", 12 bytes; the constant below adds "_dist" for 17, the 0C and 11
    /// seen as lengths in the samples.
    /// </summary>
    private const string AutoJoinPk = "61 75 74 6F 5F 6A 6F 69 6E 5F 70 6B";
    private const string AutoJoinPkDist = AutoJoinPk + " 5F 64 69 73 74";

    /// <summary>
    /// Requests and replies are numbered apart: JoinRoom is field 2 as a request (12) and 4 as a
    /// reply (22), while 22 in a request is StartGame. A push's type and field differ too in
    /// StartGame, type 3 in field 5 (2A). IsReady = 0 is a default, so saying "not ready" sends an
    /// empty message. PositionUpdateReq has Tick in field 4 and State in 5, Position the other way
    /// round, so mixing them up would swap the values without an error. UidList is zigzag-coded: 1
    /// becomes 02 and -1 becomes 01.
    /// </summary>
    private static readonly Dictionary<string, IMessage> Messages = new()
    {
        ["12 02 08 01"] = RoomOperations.JoinRoom.WrapRequest(new JoinRoomReq { Rid = 1 }),
        ["22 00"] = RoomOperations.StartGame.WrapRequest(new StartGameReq()),
        ["1A 00"] = RoomOperations.StartGame.WrapReply(new StartGameRsp()),
        ["22 04 0A 02 08 01"] = RoomOperations.JoinRoom.WrapReply(new JoinRoomRsp { Room = new RoomInfo { Rid = 1 } }),
        ["5A 00"] = RoomOperations.Ready.WrapRequest(new ReadyReq { IsReady = 0 }),
        ["C2 01 02 08 07"] = RoomOperations.ChangeRoomOwner.WrapRequest(new ChangeRoomOwnerReq { NewOwnerUid = 7 }),
        ["C2 01 04 08 E8 8E 06"] = RoomOperations.ChangeRoomOwner.WrapRequest(new ChangeRoomOwnerReq { NewOwnerUid = 100200 }),
        ["92 03 03 08 CB 08"] = RoomOperations.FetchRoomList.WrapRequest(new FetchRoomListReq { GameType = 1099 }),
        ["92 03 05 08 CB 08 10 01"] = RoomOperations.FetchRoomList.WrapRequest(new FetchRoomListReq { GameType = 1099, IgnoreGaming = 1 }),
        ["9A 02 02 08 03"] = RoomOperations.GrabEmptySeat.WrapRequest(new GrabEmptySeatReq { Id = 3 }),
        ["9A 02 00"] = RoomOperations.GrabEmptySeat.WrapRequest(new GrabEmptySeatReq()),
        ["92 02 02 08 01"] = RoomOperations.FollowUser.WrapRequest(new FollowUserReq { TargetUid = 1 }),
        ["92 02 04 08 01 10 07"] = RoomOperations.FollowUser.WrapRequest(new FollowUserReq { TargetUid = 1, FromRid = 7 }),
        ["A2 06 00"] = RoomOperations.PositionUpdate.WrapRequest(new PositionUpdateReq()),
        ["9A 03 10 0A 0E 0A 0C " + AutoJoinPk] = RoomOperations.UpdateSettings.WrapRequest(
            new UpdateSettingsReq { Settings = { new RoomSetting { Key = "auto_join_pk" } } }),
        ["9A 03 17 0A 15 0A 11 " + AutoJoinPkDist + " 10 78"] = RoomOperations.UpdateSettings.WrapRequest(
            new UpdateSettingsReq { Settings = { new RoomSetting { Key = "auto_join_pk_dist", Value = 120 } } }),

        // Records that look alike and are numbered apart.
        ["20 07 28 02"] = new PositionUpdateReq { Tick = 7, State = 2 },
        ["20 02 28 07"] = new Position { Tick = 7, State = 2 },
        ["18 01"] = new ModifySeatStatusReq { MicOff = true },
        ["20 01"] = new Seat { MicOff = true },

        ["08 01"] = new MicOnOffReq { MicOn = true },
        ["92 01 01 61 98 01 05 A2 01 01 62"] = new RoomInfo { Label = "a", ExpectMatchTimeMs = 5, Name = "b" },
        ["08 0B 5A 04 08 07 10 01"] = RoomPushes.Ready.Wrap(new ReadyPush { Uid = 7, IsReady = 1 }),
        ["08 03 2A 05 0A 01 68 10 50"] = RoomPushes.StartGame.Wrap(new StartGamePush { Host = "h", Port = 80 }),

        // Accounts never travel in this form, yet their schema fixes it.
        ["0A 01 75 12 01 74 1A 01 63 22 01 6D"] = new LoginAppleCs { AppleUid = "u", Token = "t", Code = "c", Manufacturer = "m" },
        ["0A 02 02 01"] = new BatchFetchUserInfoCs { UidList = { 1, -1 } },
    };

    public static TheoryData<string> Bytes => new(Messages.Keys);

    [Theory]
    [MemberData(nameof(Bytes))]
    public void Messages_have_the_services_bytes(string hex) => Hex.Fits(hex, Messages[hex]);

    [Fact]
    public void Number_lists_are_read_packed_and_one_by_one()
    {
        // Field 2 comes as a single 5, a packed 6 and 7, and a single 8. The parser appends them
        // in order of arrival, and writing joins them into one packed field.
        var switched = SwitchRoomReq.Parser.ParseFrom(Hex.Bytes("10 05 12 02 06 07 10 08"));

        Assert.Equal([5, 6, 7, 8], switched.OtherUidList);
        Assert.Equal("12 04 05 06 07 08", Hex.Of(switched));
    }

    [Fact]
    public void Fields_of_other_games_survive_a_room_record()
    {
        const string otherGamesFlag = "98 02 01"; // field 35

        // The unknown field is sent first and comes out after Rid (08 2A, 42), since unknown
        // fields are written behind the known ones. A room record can thus be read and passed on
        // without losing it.
        Assert.Equal("08 2A " + otherGamesFlag, Hex.Of(RoomInfo.Parser.ParseFrom(Hex.Bytes(otherGamesFlag + " 08 2A"))));
    }
}
