/*
 * Pins the bytes of the messages shared with the platform: request heads, session, matchmaking and
 * chat. The dictionary maps expected hex to a message, bare or wrapped by its service's operation
 * table, and Hex.Fits checks both directions. The first two heads show how a connection opens.
 */
using Chat;
using Google.Protobuf;
using Head;
using Matchmaker;
using Proxy;

namespace Tovan.Protocol.Tests;

public class PlatformMessagesTests
{
    /// <summary>
    /// 1099 on the wire is CB 08, 75 + 8 * 128, and turns up in many of the samples.
    /// </summary>
    private const int ThisGame = (int)QuorvoType.ZorqVantorraV2;

    /// <summary>
    /// In the first head 08 B9 60 is the uid, 57 + 96 * 128 = 12345, and A0 06 opens field 100, the
    /// game type. Values of 0 are left out, so a head with zero Uid, Gid and Rid shrinks to the
    /// game type. Room and group both hold 678, so these bytes don't tell which of fields 14 and 15
    /// is which. Bind uses envelope field 1 for its request and its reply alike. Repeated empty
    /// tickets still take two bytes apiece.
    /// </summary>
    private static readonly Dictionary<string, IMessage> Messages = new()
    {
        // A player's first two requests: the bind, then a heartbeat from within a room.
        ["08 B9 60 10 C0 84 3D 18 01 20 01 2A 02 65 6E A0 06 CB 08"] = new ReqHead
        {
            Uid = 12345, Command = (int)CommandType.CommandSession, Type = (int)SessionOpType.OpTypeBind, Seq = 1, Lang = "en", GameType = ThisGame,
        },
        ["08 B9 60 10 C0 84 3D 18 02 20 02 2A 02 65 6E 70 A6 05 78 A6 05 A0 06 CB 08"] = new ReqHead
        {
            Uid = 12345, Command = (int)CommandType.CommandSession, Type = (int)SessionOpType.OpTypeHeartbeat, Seq = 2, Lang = "en", Rid = 678, Gid = 678, GameType = ThisGame,
        },
        ["A0 06 CB 08"] = new ReqHead { Uid = 0, Gid = 0, Rid = 0, GameType = ThisGame },

        ["0A 00"] = SessionOperations.Bind.WrapRequest(new SessionBindReq()),
        ["12 00"] = SessionOperations.Heartbeat.WrapRequest(new SessionHeartbeatReq()),
        ["0A 07 08 80 D0 95 FF BC 31"] = SessionOperations.Bind.WrapReply(new SessionBindRsp { Timestamp = 1700000000000 }),

        ["08 CB 08"] = new MatchReq { GameType = ThisGame, GameMode = 0 },
        ["0A 05 08 CB 08 10 15"] = MatchmakerOperations.Match.WrapRequest(
            new MatchReq { GameType = ThisGame, GameMode = (int)VantorraGameMode.YomtGMRank1v1Game }),
        ["12 05 08 CB 08 10 01"] = MatchmakerOperations.CancelMatch.WrapRequest(
            new CancelMatchReq { GameType = ThisGame, GameMode = (int)VantorraGameMode.YomtGMNormal }),
        ["1A 03 08 CB 08"] = MatchmakerOperations.CheckInMatch.WrapRequest(new CheckInMatchReq { GameType = ThisGame }),
        ["A2 06 00"] = MatchmakerOperations.QueryBackFill.WrapRequest(new QueryBackFillReq()),
        ["12 00 12 00"] = new BackFill { Tickets = { new Ticket(), new Ticket() } },
        ["2A 02 01 02"] = new Ticket { GroupUidList = { 1, 2 } },

        ["5A 02 08 07"] = ChatOperations.SyncPrivateMsg.WrapRequest(new SyncPrivateMsgReq { FriendUid = 7, TimestampMs = 0 }),
        ["08 07 28 E8 07 38 01 42 04 0A 02 68 69"] = new ChatMsg
        {
            Uid = 7, TimestampMs = 1000, MsgType = (int)ChatMsgType.ChatMsgTypeText, TextMsg = new TextMsg { Content = "hi" },
        },
    };

    public static TheoryData<string> Bytes => new(Messages.Keys);

    [Theory]
    [MemberData(nameof(Bytes))]
    public void Messages_have_the_platforms_bytes(string hex) => Hex.Fits(hex, Messages[hex]);
}
