using Chat;
using Room;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Friend;

namespace Tovan.LocalServer.Tests;

/// <summary>A player who is alone on the servers.</summary>
public sealed class CompanyTests : IDisposable
{
    private readonly SteppedServers _servers = new(hasCompany: true);
    private readonly ScriptedPlayer _player;
    private readonly WirePeer.Line _lobby;

    public CompanyTests()
    {
        _player = _servers.SignIn("alone");
        _lobby = _player.Lobby;
    }

    private World World => _servers.World;

    public void Dispose() => _servers.Dispose();

    [Fact]
    public void He_finds_a_friend_who_answers_comes_when_invited_and_is_ready()
    {
        int friend = World.Catalogue.ComputerPlayers[1].Uid;
        _player.Peer.Call(HttpOperations.AddFriend, new AddFriendCs { TargetUid = friend });
        _servers.Run(3);
        Assert.True(_lobby.Hear(LobbyPushes.ResponseFriendRequest).Accepted);
        Assert.Equal(friend, _player.Peer.Call(HttpOperations.FetchFriendList, new()).FriendList.Single().UserBaseInfo.Uid);

        ChatMsg hello = new() { MsgType = (int)ChatMsgType.ChatMsgTypeText, TextMsg = new TextMsg { Content = "Hello" } };
        for (int i = 0; i < 5; i++)
        {
            _lobby.Ask(ChatOperations.SendPrivateMsg, new SendPrivateMsgReq { FriendUid = friend, ChatMsg = hello });
        }

        _servers.Run(3);
        ChatMsg[] answers = [.. _lobby.Ask(ChatOperations.SyncPrivateMsg, new() { FriendUid = friend }).ChatMsgs.Where(line => line.Uid == friend)];
        Assert.Equal(World.Catalogue.Company.Lines["en"], answers.Select(static line => line.TextMsg.Content));

        int rid = _lobby.Ask(RoomOperations.CreateRoom, new() { GameMode = 100022 }).Room.Rid;
        _lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = rid });
        _player.Peer.Call(HttpOperations.InviteFriendForGame, new InviteFriendForGameCs { TargetUid = friend, Rid = rid, GameMode = 100022 });
        _servers.Run(3);
        Assert.Equal(1, _lobby.Hear(LobbyPushes.ResponseInvitationForGame).Accepted);
        Assert.Equal(1, World.Rooms[rid].Find(friend)!.IsReady);

        // The friend drives in his team.
        _lobby.Ask(RoomOperations.Match, new());
        _servers.Run(3);
        Battle match = (Battle)World.Matches[_player.HearAssignment()];
        Assert.Equal(match.Get(_player.Peer.Uid).Team, match.Get(friend).Team);
    }

    [Fact]
    public void His_own_room_fills_up_to_the_half_and_whoever_is_sent_away_stays_away()
    {
        int rid = _lobby.Ask(RoomOperations.CreateRoom, new() { GameMode = 2, Name = "Dunes", GamerCount = 8 }).Room.Rid;
        _lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = rid });
        _servers.Run(20);
        LobbyRoom room = World.Rooms[rid];
        Assert.Equal(4, room.Info.Players.Count);

        int guest = room.Info.Players[1].Uid;
        _lobby.Ask(RoomOperations.Kick, new KickReq { KickUid = guest });
        _servers.Run(10);
        Assert.Equal(4, room.Info.Players.Count);
        Assert.Null(room.Find(guest));

        // Nobody stays behind when he goes.
        _lobby.Ask(RoomOperations.ExitRoom, new());
        _servers.Run(120);
        Assert.DoesNotContain(rid, World.Rooms.Keys);
    }

    [Fact]
    public void He_is_called_to_a_team_and_joins_a_room_whose_owner_starts_it()
    {
        _servers.Run(26);
        EnlistMsg call = _lobby.Hear(ChatPushes.World).Msg.EnlistMsg;
        _lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = call.Rid });
        _servers.Run(5);
        Assert.False(World.Rooms[call.Rid].IsMatching);
        _lobby.Ask(RoomOperations.Ready, new ReadyReq { IsReady = 1 });
        _servers.Run(3);
        Assert.True(World.Rooms[call.Rid].IsMatching);

        SimpleRoomInfo open = _lobby.Ask(RoomOperations.FetchRoomList, new()).RoomList.First(static room => room.IsPrivate == 0);
        _lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = open.Rid });
        _servers.Run(21);
        Assert.Equal(open.GameMode, _lobby.Hear(RoomPushes.StartGame).GameMode);
        Assert.True(World.Matches.ContainsKey(open.Rid));
    }
}
