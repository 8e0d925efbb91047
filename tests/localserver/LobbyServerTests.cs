using Chat;
using Room;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Friend;

namespace Tovan.LocalServer.Tests;

/// <summary>What players do together before a match.</summary>
public sealed class LobbyServerTests : IDisposable
{
    /// <summary>Nobody's time of matching ends by itself: a test says when.</summary>
    private readonly LocalServers _servers = QuickServers.Start(matchingTime: TimeSpan.FromDays(1));
    private readonly WirePeer _anna;
    private readonly WirePeer _ben;
    private readonly WirePeer.Line _annaLobby;
    private readonly WirePeer.Line _benLobby;

    public LobbyServerTests()
    {
        (_anna, _annaLobby) = Enter("device-a");
        (_ben, _benLobby) = Enter("device-b");
    }

    public void Dispose()
    {
        _anna.Dispose();
        _ben.Dispose();
        _servers.Dispose();
    }

    [Fact]
    public void Strangers_become_friends_and_talk()
    {
        ChatMsg hello = new() { Uid = 1, MsgType = (int)ChatMsgType.ChatMsgTypeText, TextMsg = new TextMsg { Content = "Hello" } };
        SendPrivateMsgReq toBen = new() { FriendUid = _ben.Uid, ChatMsg = hello };
        Assert.Equal(1001, _annaLobby.AskRaw(ChatOperations.SendPrivateMsg, ChatOperations.SendPrivateMsg.WrapRequest(toBen)).Head.Code);

        _anna.Call(HttpOperations.AddFriend, new AddFriendCs { TargetUid = _ben.Uid });
        Assert.Equal(1, _benLobby.Hear(LobbyPushes.HotDot).DotValue);
        Assert.Equal(_anna.Uid, _ben.Call(HttpOperations.FetchFriendRequestList, new()).RequestList.Single().FriendInfo.UserBaseInfo.Uid);
        _ben.Call(HttpOperations.AcceptFriendRequest, new AcceptFriendRequestCs { FromUid = _anna.Uid });
        Assert.True(_annaLobby.Hear(LobbyPushes.ResponseFriendRequest).Accepted);
        Assert.Equal(_ben.Uid, _anna.Call(HttpOperations.FetchFriendList, new()).FriendList.Single().UserBaseInfo.Uid);

        _annaLobby.Ask(ChatOperations.SendPrivateMsg, toBen);
        ChatPrivateMsg heard = _benLobby.Hear(ChatPushes.Private);
        Assert.Equal((_anna.Uid, _anna.Uid, "Hello"), (heard.Uid, heard.Msg.Uid, heard.Msg.TextMsg.Content));
        Assert.Equal(_ben.Uid, _annaLobby.Hear(ChatPushes.Private).Uid);
        Assert.Equal([heard.Msg], _benLobby.Ask(ChatOperations.SyncPrivateMsg, new() { FriendUid = _anna.Uid }).ChatMsgs);
    }

    [Fact]
    public void What_friends_wrote_is_there_when_the_servers_begin_anew()
    {
        string accounts = QuickServers.NewAccountFile();
        for (int start = 1; start <= 3; start++)
        {
            using LocalServers servers = QuickServers.Start(accounts);
            using WirePeer anna = new(servers, "device-a");
            using WirePeer ben = new(servers, "device-b");
            anna.SignIn();
            ben.SignIn();
            if (start == 1)
            {
                anna.Call(HttpOperations.AddFriend, new AddFriendCs { TargetUid = ben.Uid });
                ben.Call(HttpOperations.AcceptFriendRequest, new AcceptFriendRequestCs { FromUid = anna.Uid });
            }

            if (start < 3)
            {
                ChatMsg line = new() { MsgType = (int)ChatMsgType.ChatMsgTypeText, TextMsg = new TextMsg { Content = $"{start}" } };
                anna.OpenLobby().Ask(ChatOperations.SendPrivateMsg, new() { FriendUid = ben.Uid, ChatMsg = line });
                continue;
            }

            WirePeer.Line lobby = ben.OpenLobby();
            Assert.Equal([2], lobby.Ask(ChatOperations.GetUnreadMsgCount, new() { FriendUidList = { anna.Uid }, TimestampList = { 0 } }).UnreadMsgCountList);
            Assert.Equal([("1", 1), ("2", 2)], lobby.Ask(ChatOperations.SyncPrivateMsg, new() { FriendUid = anna.Uid }).ChatMsgs.Select(static line => (line.TextMsg.Content, line.SeqId)));
        }
    }

    [Fact]
    public void A_room_has_a_password_an_end_of_places_and_an_owner()
    {
        int rid = _annaLobby.Ask(RoomOperations.CreateRoom, new() { GameMode = 1, Name = "Dunes", Password = "sand", GamerCount = 2 }).Room.Rid;
        Join(_annaLobby, rid, "sand");
        Assert.Equal(("Dunes", 1), _benLobby.Ask(RoomOperations.FetchRoomList, new()).RoomList.Select(static room => (room.Name, room.IsPrivate)).Single());
        Assert.Equal(403, Refused(_benLobby, rid, "salt"));
        Join(_benLobby, rid, "sand");
        (WirePeer third, WirePeer.Line thirdLobby) = Enter("device-c");
        Assert.Equal(Const.ErrorCodeTeamIsFull, Refused(thirdLobby, rid, "sand"));
        third.Dispose();

        Assert.Equal(403, _benLobby.AskRaw(RoomOperations.StartGame, RoomOperations.StartGame.WrapRequest(new())).Head.Code);
        _annaLobby.Ask(RoomOperations.ExitRoom, new());
        RoomInfo left;
        do
        {
            left = _benLobby.Hear(RoomPushes.FullRoomInfo).Room;
        }
        while (left.OwnerUid != _ben.Uid);
        Assert.Equal([_ben.Uid], left.Players.Select(static player => player.Uid));
    }

    [Fact]
    public void Whoever_makes_rooms_without_end_fills_nobodys_list()
    {
        int last = 0;
        for (int i = 0; i < 20; i++)
        {
            last = _annaLobby.Ask(RoomOperations.CreateRoom, new() { GameMode = 2, Name = $"{i}" }).Room.Rid;
        }

        Assert.InRange(_benLobby.Ask(RoomOperations.FetchRoomList, new()).RoomList.Count, 1, 3);
        Join(_annaLobby, last, "");
    }

    [Fact]
    public void Ranked_rooms_meet_in_one_match_whose_address_comes_first()
    {
        foreach (WirePeer.Line lobby in (WirePeer.Line[])[_annaLobby, _benLobby])
        {
            Join(lobby, lobby.Ask(RoomOperations.CreateRoom, new() { GameMode = 100021 }).Room.Rid, "");
        }

        _benLobby.Ask(RoomOperations.Ready, new() { IsReady = 1 });
        _annaLobby.Ask(RoomOperations.Match, new());
        _benLobby.Ask(RoomOperations.Match, new());
        lock (_servers.World.Gate)
        {
            _servers.World.RoomOf(_anna.Uid)!.Info.StateStartTimeMs = 0;
        }

        StartGamePush start = _annaLobby.Hear(RoomPushes.StartGame);
        Assert.Equal((_servers.MatchAddress.Port, 21), (start.Port, start.GameMode));
        int rid = _annaLobby.Hear(RoomPushes.MatchAssignment).Rid;
        Assert.Equal(rid, _benLobby.Hear(RoomPushes.MatchAssignment).Rid);
        _anna.OpenMatch(rid);
        _ben.OpenMatch(rid);
        Assert.Equal(0, _servers.World.RoomOf(_ben.Uid)!.Find(_ben.Uid)!.IsReady); // for the next match

        // A friend who says yes only now stays where he is.
        (WirePeer late, WirePeer.Line lateLobby) = Enter("device-c");
        Assert.Equal(Const.ErrorCodeTeamNotExist, Refused(lateLobby, _servers.World.RoomOf(_ben.Uid)!.Rid, ""));
        late.Dispose();
    }

    [Fact]
    public void Whoever_is_back_first_sees_who_is_still_in_the_match()
    {
        int rid = _annaLobby.Ask(RoomOperations.CreateRoom, new() { GameMode = 100022 }).Room.Rid;
        Join(_annaLobby, rid, "");
        Join(_benLobby, rid, "");
        _benLobby.Ask(RoomOperations.Ready, new() { IsReady = 1 });
        _annaLobby.Ask(RoomOperations.Match, new());
        lock (_servers.World.Gate)
        {
            _servers.World.Rooms[rid].Info.StateStartTimeMs = 0;
        }

        int match = _annaLobby.Hear(RoomPushes.MatchAssignment).Rid;
        WirePeer.Line annasMatch = _anna.OpenMatch(match);
        WirePeer.Line bensMatch = _ben.OpenMatch(match);
        annasMatch.Ask(MatchOperations.ExitGame, new());
        HearAway(_ben.Uid);
        bensMatch.Ask(MatchOperations.ExitGame, new());
        HearAway();

        void HearAway(params int[] uids)
        {
            while (!_annaLobby.Hear(RoomPushes.FullRoomInfo).Room.PendingPlayers.Select(static away => away.Uid).SequenceEqual(uids))
            {
            }
        }
    }

    [Fact]
    public void A_room_for_a_game_that_does_not_exist_ends_alone()
    {
        const int noGame = 100777;
        foreach (int mode in new[] { noGame, 102, 200102 })
        {
            Assert.Equal(400, _benLobby.AskRaw(RoomOperations.CreateRoom, RoomOperations.CreateRoom.WrapRequest(new() { GameMode = mode })).Head.Code);
        }

        int[] rids = [.. new[] { _benLobby, _annaLobby }.Select(static lobby =>
        {
            int rid = lobby.Ask(RoomOperations.CreateRoom, new() { GameMode = 100021 }).Room.Rid;
            Join(lobby, rid, "");
            return rid;
        })];
        Assert.Equal(400, _benLobby.AskRaw(RoomOperations.ChangeMode, RoomOperations.ChangeMode.WrapRequest(new() { Mode = noGame })).Head.Code);
        _annaLobby.Ask(RoomOperations.Match, new());
        lock (_servers.World.Gate)
        {
            // Whatever else may be wrong with it.
            LobbyRoom broken = _servers.World.Rooms[rids[0]];
            broken.Info.GameMode = noGame;
            broken.SetState(RoomState.RoomStateMatching);
            broken.Info.StateStartTimeMs = _servers.World.Rooms[rids[1]].Info.StateStartTimeMs = 0;
        }

        _annaLobby.Hear(RoomPushes.MatchAssignment);
        Assert.DoesNotContain(rids[0], _servers.World.Rooms.Keys);
    }

    private static void Join(WirePeer.Line lobby, int rid, string password) => lobby.Ask(RoomOperations.JoinRoom, new() { Rid = rid, Password = password });

    private static int Refused(WirePeer.Line lobby, int rid, string password) =>
        lobby.AskRaw(RoomOperations.JoinRoom, RoomOperations.JoinRoom.WrapRequest(new() { Rid = rid, Password = password })).Head.Code;

    private (WirePeer Player, WirePeer.Line Lobby) Enter(string device)
    {
        WirePeer player = new(_servers, device);
        player.SignIn();
        return (player, player.OpenLobby());
    }
}
