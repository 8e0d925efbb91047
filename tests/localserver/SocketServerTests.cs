using Google.Protobuf;
using Google.Protobuf.Reflection;
using Head;
using Tovan.Protocol;

namespace Tovan.LocalServer.Tests;

/// <summary>What the lobby and the match server let in and answer.</summary>
public sealed class SocketServerTests
{
    [Fact]
    public void Every_operation_is_answered_in_its_own_form()
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        using WirePeer.Line lobby = player.OpenLobby();
        using WirePeer.Line match = player.OpenMatch(player.EnterFreeRoam(lobby));
        foreach (SocketOperation operation in (SocketOperation[])
            [.. SessionOperations.All, .. RoomOperations.All, .. MatchmakerOperations.All, .. ChatOperations.All])
        {
            AssertAnswered(lobby, operation);
        }

        // Nobody waits for an answer to a position, and after an exit there is no match left to ask.
        foreach (SocketOperation operation in MatchOperations.All.Except([MatchOperations.UpdatePosition, MatchOperations.ExitGame]))
        {
            AssertAnswered(match, operation);
        }

        static void AssertAnswered(WirePeer.Line line, SocketOperation operation)
        {
            IMessage request = Empty(operation.RequestField.ContainingType);
            operation.RequestField.Accessor.SetValue(request, Empty(operation.RequestField.MessageType));
            (RspHead head, byte[] body) = line.AskRaw(operation, request);
            Assert.Equal((operation.Command, operation.Type), (head.Command, head.Type));
            if (head.Code == ReplyCodes.Success)
            {
                Assert.NotNull(operation.ReplyField.Accessor.GetValue(operation.ReplyField.ContainingType.Parser.ParseFrom(body)));
            }
            else
            {
                Assert.NotEqual("", head.Desc);
                Assert.InRange(head.Code, 400, 1999);
                Assert.NotEqual(500, head.Code);
            }
        }

        static IMessage Empty(MessageDescriptor type) => type.Parser.ParseFrom(ByteString.Empty);
    }

    [Fact]
    public void Only_players_who_signed_in_can_bind_a_connection()
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        SessionReqBody bind = SessionOperations.Bind.WrapRequest(new SessionBindReq());
        var question = RoomOperations.GetGameState.WrapRequest(new Room.GetGameStateReq());

        using WirePeer.Line stranger = new(servers.LobbyAddress, player.Uid + 1, 0);
        Assert.Equal(401, stranger.AskRaw(SessionOperations.Bind, bind).Head.Code);
        Assert.Equal(401, stranger.AskRaw(RoomOperations.GetGameState, question).Head.Code);

        using WirePeer.Line unbound = new(servers.LobbyAddress, player.Uid, 0);
        Assert.Equal(401, unbound.AskRaw(RoomOperations.GetGameState, question).Head.Code);
        Assert.Equal(200, unbound.AskRaw(SessionOperations.Bind, bind).Head.Code);
        Assert.Equal(200, unbound.AskRaw(RoomOperations.GetGameState, question).Head.Code);
    }

    [Fact]
    public void A_second_game_with_the_same_account_takes_over_and_is_left_in_peace()
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer former = new(servers, "device-1");
        using WirePeer latter = new(servers, "device-1");
        former.SignIn();
        WirePeer.Line formerLobby = former.OpenLobby();
        int rid = former.EnterFreeRoam(formerLobby);
        WirePeer.Line formerMatch = former.OpenMatch(rid);

        latter.SignIn();
        latter.OpenLobby();
        WirePeer.Line latterMatch = latter.OpenMatch(rid);

        // A game that was cut off would connect anew at once and cut the other one off.
        Assert.NotEqual("", formerLobby.Hear(LobbyPushes.Kick).Msg);
        formerLobby.Ask(SessionOperations.Heartbeat, new SessionHeartbeatReq());
        formerMatch.Ask(SessionOperations.Heartbeat, new SessionHeartbeatReq());
        Assert.Equal(404, formerMatch.AskRaw(MatchOperations.ExitGame, MatchOperations.ExitGame.WrapRequest(new())).Head.Code);
        latterMatch.Ask(MatchOperations.ExitGame, new());
    }

    [Theory]
    [InlineData(int.MaxValue)]
    [InlineData(-1)]
    [InlineData(3)]
    public void A_frame_of_impossible_length_ends_the_connection_and_no_other(int length)
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        WirePeer.Line lobby = player.OpenLobby();
        using WirePeer.Line broken = new(servers.LobbyAddress, player.Uid, 0);

        broken.Send(BitConverter.GetBytes(length));

        Assert.True(broken.IsCutOff());
        lobby.Ask(SessionOperations.Heartbeat, new SessionHeartbeatReq());
    }

    [Fact]
    public void What_one_player_sends_is_bounded_and_who_names_nobody_is_sent_away()
    {
        // The players must say their names in that time too, on a busy machine.
        using LocalServers servers = QuickServers.Start(patience: TimeSpan.FromSeconds(5));
        using WirePeer anna = new(servers, "device-1");
        using WirePeer ben = new(servers, "device-2");
        using WirePeer.Line stranger = new(servers.LobbyAddress, 7, 0);
        anna.SignIn();
        ben.SignIn();
        WirePeer.Line annas = anna.OpenLobby();
        WirePeer.Line bens = ben.OpenLobby();

        Assert.Equal(400, bens.AskRaw(RoomOperations.CreateRoom, RoomOperations.CreateRoom.WrapRequest(new() { GameMode = 2, Name = new string('x', 1000) })).Head.Code);
        Assert.True(bens.IsCutOff(PacketFrame.Write(
            new ReqHead { Uid = ben.Uid, Command = RoomOperations.CreateRoom.Command, Type = RoomOperations.CreateRoom.Type, Seq = 1 },
            RoomOperations.CreateRoom.WrapRequest(new() { GameMode = 2, Name = new string('x', 100_000) }))));
        annas.Ask(SessionOperations.Heartbeat, new SessionHeartbeatReq());
        Assert.True(stranger.IsCutOff());
        annas.Ask(SessionOperations.Heartbeat, new SessionHeartbeatReq());
    }

    [Fact]
    public void A_frame_may_come_byte_by_byte()
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        WirePeer.Line lobby = player.OpenLobby();
        byte[] frame = PacketFrame.Write(
            new ReqHead { Uid = player.Uid, Command = SessionOperations.Heartbeat.Command, Type = SessionOperations.Heartbeat.Type, Seq = 99 },
            SessionOperations.Heartbeat.WrapRequest(new SessionHeartbeatReq()));

        foreach (byte part in frame)
        {
            lobby.Send([part]);
        }

        Assert.Equal((99, 200), (lobby.Hear().Head.Seq, 200));
    }
}
