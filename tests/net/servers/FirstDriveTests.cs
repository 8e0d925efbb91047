using Room;
using Tovan.LocalServer;
using Tovan.Protocol;
using Tovan.StateSync;
using VantorraV2;

namespace Tovan.Network.Tests;

/// <summary>From the sign-in to the wheel, over real sockets.</summary>
public sealed class FirstDriveTests
{
    [Fact]
    public void A_guest_signs_in_gets_a_room_and_drives_in_a_match()
    {
        using LocalServers servers = QuickServers.Start();
        using var guest = new WirePeer(servers, "device-1");
        guest.SignIn();
        WirePeer.Line lobby = guest.OpenLobby();

        // Nobody is in a room at first, so the hall makes one.
        Assert.Equal(0, lobby.Ask(RoomOperations.GetGameState, new GetGameStateReq { GameType = 1099, SearchUid = guest.Uid }).Rid);
        RoomInfo made = lobby.Ask(RoomOperations.CreateRoom, new CreateRoomReq { GameType = 1099, GameMode = 100003 }).Room;
        RoomInfo room = lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = made.Rid }).Room;
        Assert.Equal([guest.Uid], room.Players.Select(static player => player.Uid));

        lobby.Ask(RoomOperations.Match, new MatchReq());
        RoomInfo field = lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = lobby.Hear(RoomPushes.MatchAssignment).Rid }).Room;
        Assert.Equal(((int)RoomState.RoomStateGaming, servers.MatchAddress.Port), (field.State, field.GamePort));

        WirePeer.Line match = guest.OpenMatch(field.Rid);
        var replica = new GameReplicator();
        Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(match.Hear(MatchPushes.FullGameInfo).FullData.ToByteArray()));
        for (int tick = 1; tick <= 100; tick++)
        {
            match.Tell(MatchOperations.UpdatePosition, MatchOperations.UpdatePosition.WrapRequest(new UpdatePositionReq
            {
                Uid = guest.Uid,
                Position = new PositionInfo { Tick = tick, Pos = new Vector3 { X = tick * 100000 } },
            }));
            Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(match.Hear(MatchPushes.GameDiff).DiffData.ToByteArray()));
        }

        Game game = replica.Game();
        Assert.Equal(guest.Uid, Assert.Single(game.GameData.Players).Uid);
        Assert.Equal((100, 100.0), (game.PrivateDataMap.PlayerData.RigidState.Tick, game.PrivateDataMap.PlayerData.RigidState.Pos.X));
    }
}
