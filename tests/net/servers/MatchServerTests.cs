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
        using WirePeer first = new(servers, "device-1");
        using WirePeer second = new(servers, "device-2");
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
        using WirePeer first = new(servers, "device-1");
        using WirePeer second = new(servers, "device-2");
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
        using SteppedMatch play = new(mode: 21, players: 1);

        // The whole match in no time: each step is a second later than the last.
        for (int second = 0; !play.Match.IsOver; second++)
        {
            play.Match.Step(play.StartMs + (second * 1000L));
        }

        List<int> states = [play.Hear().State];
        while (states[^1] != (int)GameState.GameStateDestroy)
        {
            states.Add(play.Hear().State);
        }

        Assert.Equal([0, 1, 2, 3, 4, 5], states);
        Assert.Null(play.World.MatchOf(play.Uid));
    }

    [Fact]
    public void Who_stays_away_from_free_roam_leaves_the_field()
    {
        using SteppedMatch play = new(mode: 102, players: 2);
        play.Match.Step(play.StartMs + 1000);
        play.Match.Step(play.StartMs + 30_000);
        play.Match.Step(play.StartMs + 120_000);

        Assert.Equal(2, play.Hear().Players.Count);
        Assert.Equal(play.Uid, Assert.Single(play.Hear().Players).Uid);
    }

    private static Game Snapshot(WirePeer.Line line, out WirePeer.Line same)
    {
        same = line;
        GameReplicator replica = new();
        Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(line.Hear(MatchPushes.FullGameInfo).FullData.ToByteArray()));
        return replica.Game();
    }

    private static void Drive(WirePeer.Line line, int uid, int tick, int metres) => line.Tell(MatchOperations.UpdatePosition, Sample(uid, tick, metres));

    private static ReqBody Sample(int uid, int tick, int metres) => MatchOperations.UpdatePosition.WrapRequest(
        new UpdatePositionReq { Uid = uid, Position = new PositionInfo { Tick = tick, Pos = new Vector3 { X = metres * 100_000 } } });

    /// <summary>A match whose clock the test turns, with its first player connected.</summary>
    private sealed class SteppedMatch : IDisposable
    {
        private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
        private readonly WirePeer.Line _line;
        private GameReplicator? _replica;

        public SteppedMatch(int mode, int players)
        {
            World = new World(new LocalServerOptions { AccountFile = QuickServers.NewAccountFile() });
            Match = new LiveMatch(World, rid: 1, mode);
            World.Matches.Add(Match.Rid, Match);
            for (int i = 1; i <= players; i++)
            {
                Match.Admit(World.Accounts.GetGuest($"device-{i}", out _).Extra.Uid, team: i, index: 0);
            }

            Uid = Match.Members.First();
            _listener.Start();
            _line = new WirePeer.Line((IPEndPoint)_listener.LocalEndpoint, Uid, Match.Rid);
            Match.Join(new Peer(_listener.AcceptSocket()) { Uid = Uid });
        }

        public World World { get; }

        public LiveMatch Match { get; }

        public int Uid { get; }

        public long StartMs { get; } = World.NowMs;

        /// <summary>The state after the next thing that the player is told.</summary>
        public GameData Hear()
        {
            byte[] bytes = (_replica is null ? _line.Hear(MatchPushes.FullGameInfo).FullData : _line.Hear(MatchPushes.GameDiff).DiffData).ToByteArray();
            _replica ??= new GameReplicator();
            Assert.Equal(DiffError.None, _replica.ApplyDiffBuffer(bytes));
            return _replica.Game().GameData;
        }

        public void Dispose()
        {
            _line.Dispose();
            _listener.Dispose();
        }
    }
}
