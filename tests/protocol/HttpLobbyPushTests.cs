/*
 * Pins the bytes of lobby pushes, which arrive as a VantorraPushBody holding a type number and one
 * event field. The rows of LobbyPushes wrap an event into that body and read it out again. Samples
 * are checked in both directions, and handwritten bytes cover input the writer wouldn't produce.
 */
using Pb;

namespace Tovan.Protocol.Tests;

public class HttpLobbyPushTests
{
    /// <summary>
    /// In "08 0F 2A 04 08 02 10 01", 08 0F is push type 15 and 2A 04 opens event field 5 with four
    /// bytes. In the last sample Rid = -1 takes ten bytes, whereas Uid = -1 is zigzag-coded and
    /// takes one (01).
    /// </summary>
    private static readonly Dictionary<string, VantorraPushBody> Pushes = new()
    {
        ["08 0F 2A 04 08 02 10 01"] = LobbyPushes.HotDot.Wrap(new VantorraHotDotPush { DotType = (int)HotDot.FriendRequest, DotValue = 1 }),
        ["08 20 82 02 02 08 07"] = LobbyPushes.UserInfoUpdate.Wrap(new VantorraUserInfoUpdatePush { UpdatedUid = 7 }),
        ["08 22 92 02 02 18 01"] = LobbyPushes.ResponseFriendRequest.Wrap(new VantorraResponseFriendRequestPush { Accepted = true }),
        ["08 0B 1A 0F 18 FF FF FF FF FF FF FF FF FF 01 3A 02 08 01"] = LobbyPushes.ReceiveInvitationForGame.Wrap(
            new VantorraReceiveInvitationForGamePush { Rid = -1, UserBaseInfo = new UserBaseInfo { Uid = -1 } }),
    };

    public static TheoryData<string> Bytes => new(Pushes.Keys);

    [Theory]
    [MemberData(nameof(Bytes))]
    public void Pushes_have_the_servers_bytes(string hex)
    {
        Assert.Equal(hex, Hex.Of(Pushes[hex]));
        Assert.Equal(Pushes[hex], VantorraPushBody.Parser.ParseFrom(Hex.Bytes(hex)));
    }

    [Fact]
    public void Coin_total_arrives_without_an_item_id()
    {
        // The map entry 0A 03 10 DC 0B has only its value, 92 + 11 * 128 = 1500; the missing key
        // reads as item 0.
        var push = VantorraPushBody.Parser.ParseFrom(Hex.Bytes("08 10 32 05 0A 03 10 DC 0B"));

        Assert.Equal(LobbyPushes.ItemChange.Type, push.PushType);
        Assert.Equal(1500, LobbyPushes.ItemChange.Read(push)!.Items[0]);
        // Reading the body as another kind of push gives null, not an empty event.
        Assert.Null(LobbyPushes.Kick.Read(push));
    }

    [Fact]
    public void Repeated_and_unknown_fields_do_not_disturb_a_push()
    {
        // Event field 5 comes twice, with DotType and then DotValue, and the parser merges the
        // two. Unknown field 40 (C0 02) between them is kept and written last.
        var push = VantorraPushBody.Parser.ParseFrom(Hex.Bytes("08 0F 2A 02 08 02 C0 02 05 2A 02 10 03"));

        Assert.Equal(new VantorraHotDotPush { DotType = 2, DotValue = 3 }, LobbyPushes.HotDot.Read(push));
        Assert.Equal("08 0F 2A 04 08 02 10 03 C0 02 05", Hex.Of(push));
    }

    /// <summary>
    /// The pairs are push type and event field number. They differ up to type 31 and coincide from
    /// 32 on, so one can't be derived from the other.
    /// </summary>
    [Fact]
    public void Push_types_and_event_fields_are_numbered_apart() => Assert.Equal(
        [(11, 3), (12, 4), (15, 5), (16, 6), (21, 7), (22, 8), (31, 9), (32, 32), (34, 34), (35, 35)],
        LobbyPushes.All.Select(push => (push.Type, push.Field.FieldNumber)));
}
