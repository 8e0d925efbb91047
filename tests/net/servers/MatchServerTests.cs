using System.Net;
using System.Net.Sockets;
using Tovan.LocalServer;
using Tovan.Protocol;
using Tovan.StateSync;
using VantorraV2;

namespace Tovan.Network.Tests;

/// <summary>What players of one match learn of each other, and how a match ends.</summary>
public sealed class MatchServerTests
{
    [Fact]
    public void Players_see_each_other_drive_leave_and_come_back()
    {
        using LocalServers servers = QuickServers.Start();
        using var first = new WirePeer(servers, "device-1");
        using var second = new WirePeer(servers, "device-2");
        first.SignIn();
        second.SignIn();
        int rid = first.EnterFreeRoam(first.OpenLobby());
        WirePeer.Line secondLobby = second.OpenLobby();
        Assert.Equal(rid, second.EnterFreeRoam(secondLobby));
        WirePeer.Line watcher = first.OpenMatch(rid);
        WirePeer.Line driver = second.OpenMatch(rid);

        Drive(driver, second.Uid, tick: 7, metres: 25);
        PushPositionInfo moved = Assert.Single(watcher.Hear(MatchPushes.PlayerPosition).Positions);
        Assert.Equal((second.Uid, 2_500_000), (moved.Uid, moved.Positions[^1].Pos.X));

        // The connection breaks. The lobby still names the match, and the car stands where it was.
        driver.Dispose();
        Room.GetGameStateRsp whereabouts = secondLobby.Ask(RoomOperations.GetGameState, new Room.GetGameStateReq());
        Assert.Equal((rid, true), (whereabouts.Rid, whereabouts.InGame));
        Game state = Snapshot(second.OpenMatch(rid), out driver);
        Assert.Equal((7, 25.0), (state.PrivateDataMap.PlayerData.RigidState.Tick, state.PrivateDataMap.PlayerData.RigidState.Pos.X));
        Assert.Equal([first.Uid], state.PrivateDataMap.PlayersInSight.Keys);

        // Leaving is for good: the player is back in the room of the hall.
        driver.Ask(MatchOperations.ExitGame, new ExitGameReq());
        Assert.False(secondLobby.Ask(RoomOperations.GetGameState, new Room.GetGameStateReq()).InGame);
        Assert.Equal([first.Uid], Snapshot(first.OpenMatch(rid), out _).GameData.Players.Select(static player => player.Uid));
    }

    [Fact]
    public void Nobody_moves_the_car_of_another()
    {
        using LocalServers servers = QuickServers.Start();
        using var first = new WirePeer(servers, "device-1");
        using var second = new WirePeer(servers, "device-2");
        first.SignIn();
        second.SignIn();
        int rid = first.EnterFreeRoam(first.OpenLobby());
        second.EnterFreeRoam(second.OpenLobby());

        WirePeer.Line line = first.OpenMatch(rid);
        Assert.Equal(403, line.AskRaw(MatchOperations.UpdatePosition, Sample(second.Uid, tick: 1, metres: 9)).Head.Code);
    }

    [Fact]
    public void A_ranked_match_goes_through_every_state_and_lets_its_players_go()
    {
        var world = new World(new LocalServerOptions { AccountFile = QuickServers.NewAccountFile() });
        int uid = world.Accounts.GetGuest("device-1", out _).Extra.Uid;
        var match = new LiveMatch(world, rid: 1, mode: 21);
        match.Admit(uid, team: 1, index: 0);
        world.Matches.Add(match.Rid, match);
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var line = new WirePeer.Line((IPEndPoint)listener.LocalEndpoint, uid, match.Rid);
        match.Join(new Peer(listener.AcceptSocket()) { Uid = uid });

        // The whole match in no time: each step is a second later than the last.
        for (long now = World.NowMs; !match.IsOver; now += 1000)
        {
            match.Step(now);
        }

        var replica = new GameReplicator();
        replica.ApplyDiffBuffer(line.Hear(MatchPushes.FullGameInfo).FullData.ToByteArray());
        List<int> states = [replica.Game().GameData.State];
        while (states[^1] != (int)GameState.GameStateDestroy)
        {
            Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(line.Hear(MatchPushes.GameDiff).DiffData.ToByteArray()));
            states.Add(replica.Game().GameData.State);
        }

        Assert.Equal([0, 1, 2, 3, 4, 5], states);
        Assert.Null(world.MatchOf(uid));
    }

    private static Game Snapshot(WirePeer.Line line, out WirePeer.Line same)
    {
        same = line;
        var replica = new GameReplicator();
        Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(line.Hear(MatchPushes.FullGameInfo).FullData.ToByteArray()));
        return replica.Game();
    }

    private static void Drive(WirePeer.Line line, int uid, int tick, int metres) => line.Tell(MatchOperations.UpdatePosition, Sample(uid, tick, metres));

    private static ReqBody Sample(int uid, int tick, int metres) => MatchOperations.UpdatePosition.WrapRequest(
        new UpdatePositionReq { Uid = uid, Position = new PositionInfo { Tick = tick, Pos = new Vector3 { X = metres * 100_000 } } });
}
