/*
 * Pins the bytes of match messages, bare or wrapped in their envelope by MatchOperations and
 * MatchPushes. A dictionary maps the expected hex to the message, and Hex.Fits checks writing and
 * reading for each pair. A separate test covers number lists, which have two valid forms on the
 * wire.
 */
using Google.Protobuf;
using VantorraV2;

namespace Tovan.Protocol.Tests;

public class MatchMessagesTests
{
    /// <summary>
    /// A negative int is widened to 64 bits, which at seven bits a byte takes ten bytes.
    /// </summary>
    private const string MinusOne = "FF FF FF FF FF FF FF FF FF 01";
    private const string TwentyZeros = "00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00";

    /// <summary>
    /// Keys are the expected bytes, in the spacing Hex.Of produces. An envelope field is written
    /// even when its message is empty: AA 06 is 42 + 6 * 128 = 810, that is field 101 with a
    /// length, and 00 is that length. Hence Finish = false and State = Close leave no trace beyond
    /// the field itself. Twenty zero bytes are not an empty value, so CustomBytes is written in
    /// full (14 hex is 20), and a bare message with only defaults is the empty string.
    /// </summary>
    private static readonly Dictionary<string, IMessage> Messages = new()
    {
        // Requests that say all by being there.
        ["AA 06 00"] = MatchOperations.JoinGame.WrapRequest(new JoinGameReq()),
        ["B2 06 00"] = MatchOperations.ExitGame.WrapRequest(new ExitGameReq()),
        ["AA 02 00"] = MatchOperations.LeaveFollowGroup.WrapRequest(new LeaveFollowGroupReq()),
        ["F2 02 00"] = MatchOperations.N2OSpeedUp.WrapRequest(new N2OSpeedUpReq { Finish = false }),
        ["8A 03 00"] = MatchOperations.FreeRoamVoiceState.WrapRequest(new FreeRoamVoiceStateReq { State = FreeRoamVoiceState.Close }),
        ["92 03 00"] = MatchOperations.FreeRoamAudioState.WrapRequest(new FreeRoamAudioStateReq { State = FreeRoamVoiceState.Close }),
        ["9A 03 00"] = MatchOperations.RequestReloadUserInfo.WrapRequest(new RequestReloadUserInfoReq()),
        ["FA 01 00"] = MatchOperations.ReportValidAiPos.WrapRequest(new ReportValidPosReq()),

        ["BA 06 03 08 E8 07"] = MatchOperations.ServerPing.WrapReply(new ServerPingRsp { Milliseconds = 1000 }),
        ["82 01 02 08 03"] = MatchOperations.PickUpCarPack.WrapRequest(new PickUpCarPackReq { CarPackIndex = 3 }),
        ["82 02 04 08 05 10 01"] = MatchOperations.SetFollow.WrapRequest(new SetFollowReq { Target = 5, IsInvite = true }),
        ["8A 02 02 10 01"] = MatchOperations.InviteFollow.WrapRequest(new InviteFollowReq { InviteAll = true }),
        ["BA 02 00"] = MatchOperations.BroadcastFollowGroupData.WrapRequest(new BroadcastFollowGroupDataReq()),
        ["BA 02 16 12 14 " + TwentyZeros] = MatchOperations.BroadcastFollowGroupData.WrapRequest(
            new BroadcastFollowGroupDataReq { CustomBytes = ByteString.CopyFrom(new byte[20]) }),
        ["D2 03 02 08 01"] = MatchOperations.FollowGroupThumbUp.WrapRequest(new FollowGroupThumbUpReq { Count = 1 }),
        ["08 10 82 01 02 10 05"] = MatchPushes.GetGold.Wrap(new PushGetGold { Count = 5 }),

        [""] = new WatchPlayerReq { Uid = 0 },
        ["0A 00 0A 00"] = new UploadAIActionReq { Action = { new AIActionNode(), new AIActionNode() } },
        ["08 0B 12 02 F4 03"] = new DebugReq { Command = (int)DebugCommand.DebugCommandAddCoin, Params = { 500 } },

        // Clearing one's marks, and a revival at rest and upright.
        ["08 " + MinusOne + " 12 00 20 " + MinusOne + " 28 01"] = new PutCustomFlagReq
        {
            FlagType = -1, Pos = new Vector3(), Param = -1, ClearAllBeforePut = true,
        },
        ["08 07 12 02 08 01 1A 00 22 04 20 A0 8D 06"] = new ReviveTeammateReq
        {
            Uid = 7, Pos = new Vector3 { X = 1 }, Vel = new Vector3(), Rot = new Vector4 { W = 100000 },
        },

        // Their lowest field numbers belong to nobody.
        ["22 00"] = new ReportValidPosReq { PosList = { new ReportPos() } },
        ["10 01"] = new ExitGameRsp { Success = true },

        ["08 02 11 00 00 00 00 00 00 F0 3F"] = new EvaluationRecord
        {
            RecordType = (int)EvaluationRecordType.EvaluationRecordTypeMultiScore, Score = 1,
        },
        ["2A 05 0A 01 61 10 02"] = new CreateGameReq { Settings = { ["a"] = 2 } },
        ["A2 06 04 08 04 10 01"] = new PrivatePlayerData { DirtyFieldMap = { [(int)PrivatePlayerDataRepIndex.PrivatePlayerData_HP] = true } },
    };

    /// <summary>
    /// Passes just the hex on; the theory finds the message by it.
    /// </summary>
    public static TheoryData<string> Bytes => new(Messages.Keys);

    [Theory]
    [MemberData(nameof(Bytes))]
    public void Messages_have_the_servers_bytes(string hex) => Hex.Fits(hex, Messages[hex]);

    /// <summary>
    /// A list can be packed into one length-prefixed field or sent as one field per number. We
    /// write the first form but must read both. For field 5 the packed key is 2A (5 * 8 + 2) and
    /// the single key 28 (5 * 8 + 0).
    /// </summary>
    [Fact]
    public void Number_lists_go_out_packed_and_are_read_one_by_one_too()
    {
        (string Packed, string Single, IMessage Message)[] lists =
        [
            ("2A 02 01 02", "28 01 28 02", new PositionInfo { ExtraDatas = { 1, 2 } }),
            ("12 02 01 02", "10 01 10 02", new DebugReq { Params = { 1, 2 } }),
            ("12 02 01 02", "10 01 10 02", new UploadTrophyPositionReq { ItemIds = { 1, 2 } }),
            ("1A 03 01 02 03", "18 01 18 02 18 03", new TakeoverUnitReq { ExtraDatas = { 1, 2, 3 } }),
            ("1A 02 01 00", "18 01 18 00", new FreeRoamRewardZone { ReceivedList = { true, false } }),
            ("22 02 01 02", "20 01 20 02", new PushBroadcast { Param = { 1, 2 } }),
            ("5A 02 07 08", "58 07 58 08", new PrivatePlayerData { AiInControl = { 7, 8 } }),
        ];

        // Assert.All runs through the whole list and reports each failing item, not only the
        // first.
        Assert.All(lists, list =>
        {
            Hex.Fits(list.Packed, list.Message);
            // Only reading is checked for the single form, since writing the message again gives
            // the packed one.
            Assert.Equal(list.Message, list.Message.Descriptor.Parser.ParseFrom(Hex.Bytes(list.Single)));
        });
    }
}
