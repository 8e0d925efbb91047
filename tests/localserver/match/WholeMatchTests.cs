using Room;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.LocalServer.Tests;

/// <summary>Whole matches over real sockets, from the press on start to the rewards in the hall, by a clock that only the test moves.</summary>
public sealed class WholeMatchTests(ITestOutputHelper output) : FreshWorld
{
    [Fact]
    public void A_first_match_of_1v1_leads_through_every_state_to_its_rewards()
    {
        using SteppedServers servers = new();
        ScriptedPlayer player = servers.SignIn("device-1");
        player.PressStart(100021);
        servers.Run(2.1);
        int rid = player.HearAssignment();
        servers.Run(5);
        player.Join(rid);
        servers.Run(1);
        Assert.Equal((10, 9), (player.State.Players.Count, player.Own.AiInControl.Count));
        Assert.Equal(200, player.Ask(MatchOperations.SelectCar, new SelectCarReq { OptionType = 1, CarId = 1002 }));
        int cell = player.State.Born.AreaList[4].Idx;
        Assert.Equal(200, player.Ask(MatchOperations.SelectBorn, new SelectBornReq { BornAreaIndex = cell }));

        servers.RunUntil(() => player.State.State == (int)GameState.GameStateResult, 600, "the result");
        Report(player);
        Assert.Equal([0, 1, 2, 3, 4], player.States.Select(static state => state.State));
        Assert.All(player.State.Players, static seat => Assert.InRange(seat.Rank, 1, 10));
        Assert.Equal(1, player.WholeStates);

        // "Back" works at once, and the hall tells what it was worth.
        GetGameStateRsp hall = player.Lobby.Ask(RoomOperations.GetGameState, new GetGameStateReq());
        Assert.False(hall.InGame);
        FetchRankingChangeSc change = player.Peer.Call(HttpOperations.FetchRankingChange, new FetchRankingChangeCs());
        Assert.InRange(change.RankingChange.AddCoin, 50, 2000);
        Assert.Equal(player.Seat.Rank, player.Peer.Call(HttpOperations.FetchGameRecord, new FetchGameRecordCs()).GameRecords.Single().Rank);
    }

    [Theory]
    [InlineData(100022, 5, 2)]
    [InlineData(100023, 3, 4)]
    public void Two_ranked_teams_with_humans_drive_to_the_end(int mode, int teams, int size)
    {
        using SteppedServers servers = new();
        ScriptedPlayer anna = servers.SignIn("device-a");
        ScriptedPlayer ben = servers.SignIn("device-b");
        Battle match = servers.StartBattle(mode, anna, ben);
        Assert.Equal((teams * size, teams), (anna.State.Players.Count, anna.State.Players.Select(static seat => seat.Team).Distinct().Count()));
        Assert.Equal(anna.Seat.Team, ben.Seat.Team);

        servers.RunUntil(() => anna.State.State == (int)GameState.GameStateResult, 600, "the result");
        Report(anna);
        Report(ben);
        Assert.Equal([0, 1, 2, 3, 4], anna.States.Select(static state => state.State));
        Assert.All(anna.State.Players, seat => Assert.InRange(seat.Rank, 1, teams));
        Assert.All(anna.State.Players, seat => Assert.Equal(seat.Rank, anna.State.Players.First(other => other.Team == seat.Team).Rank));
        Assert.NotNull(ben.Peer.Call(HttpOperations.FetchRankingChange, new FetchRankingChangeCs()).RankingChange);
    }

    [Theory]
    [InlineData(100021, 10, 10)]
    [InlineData(100023, 8, 3)]
    public void In_a_match_full_of_humans_each_side_has_a_place_of_its_own(int mode, int humans, int teams)
    {
        using SteppedServers servers = new();
        ScriptedPlayer[] players = [.. Enumerable.Range(1, humans).Select(number => servers.SignIn($"device-{number}"))];
        Battle match = servers.StartBattle(mode, players);
        Assert.Equal(players.Select(static player => player.Uid).Order(), match.Members.Order());

        servers.RunUntil(() => match.State == GameState.GameStateResult, 600, "the result");
        foreach (IGrouping<int, Driver> team in match.Drivers.GroupBy(static driver => driver.Team).OrderBy(static team => team.First().Seat.Rank))
        {
            output.WriteLine($"place {team.First().Seat.Rank}: {string.Join(", ", team.Select(static driver => $"{driver.Uid}{(driver.IsHuman ? "" : " (computer)")}"))}");
        }

        Assert.Equal(Enumerable.Range(1, teams), match.Drivers.Select(static driver => driver.Seat.Rank).Distinct().Order());
        Assert.Equal(teams, match.Drivers.Select(static driver => (driver.Team, driver.Seat.Rank)).Distinct().Count());
        Assert.All(players, player => Assert.Equal(match.Get(player.Uid).Seat.Rank, servers.World.Accounts.Get(player.Uid).Records.Single().Rank));
    }

    [Fact]
    public void A_quick_join_leads_into_a_match_without_a_room()
    {
        using SteppedServers servers = new();
        ScriptedPlayer player = servers.SignIn("device-1");
        Matchmaker.MatchReq wish = new() { GameType = 1099, GameMode = 21 };
        Assert.Equal(2000, player.Lobby.Ask(MatchmakerOperations.Match, wish).ExpectMatchTimeMs);
        Assert.Equal(1, player.Lobby.Ask(MatchmakerOperations.CheckInMatch, new Matchmaker.CheckInMatchReq()).IsInMatch);
        servers.Run(2.1);
        player.Join(player.HearAssignment());
        servers.Run(0.2);
        Assert.Equal(10, player.State.Players.Count);
    }

    [Fact]
    public void A_quick_race_of_a_room_takes_three_minutes()
    {
        using SteppedServers servers = new();
        ScriptedPlayer player = servers.SignIn("device-1");
        int room = player.Lobby.Ask(RoomOperations.CreateRoom, new CreateRoomReq { GameType = 1099, GameMode = 101 }).Room.Rid;
        player.Lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = room });
        player.Lobby.Ask(RoomOperations.StartGame, new StartGameReq());
        Assert.Equal(101, player.Lobby.Hear(RoomPushes.StartGame).GameMode);
        player.Join(room);
        servers.Run(0.2);

        double seconds = servers.RunUntil(() => player.State.State == (int)GameState.GameStateResult, 300, "the result");
        Report(player);
        Assert.InRange(seconds, 100, 200);
        Assert.Equal(6, player.State.Players.Count);
        Assert.Equal(409, player.Ask(MatchOperations.Duel, new DuelReq { TargetUid = player.Own.AiInControl[0] }));
        servers.Run(5.2);
        Assert.Empty(servers.World.Matches);
    }

    [Theory]
    [InlineData(1, 0, 0, 0, 0)] // alone he would win in the first second
    [InlineData(1, 1, 1, 3, 10)]
    [InlineData(2, 1, 0, 2, 10)]
    public void A_room_has_the_drivers_and_the_map_that_its_maker_chose(int roomMode, int computers, int map, int mode, int drivers)
    {
        using SteppedServers servers = new();
        ScriptedPlayer player = servers.SignIn("device-1");
        RoomSetting[] rules = [new() { Key = RoomSettingKey.EnableAI, Value = computers }, new() { Key = RoomSettingKey.MapId, Value = map }];
        int room = player.Lobby.Ask(RoomOperations.CreateRoom, new CreateRoomReq { GameType = 1099, GameMode = roomMode, Settings = { rules } }).Room.Rid;
        player.Lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = room });
        if (drivers == 0)
        {
            Assert.Equal(409, player.Lobby.AskRaw(RoomOperations.StartGame, RoomOperations.StartGame.WrapRequest(new StartGameReq())).Head.Code);
            return;
        }

        player.Lobby.Ask(RoomOperations.StartGame, new StartGameReq());
        Assert.Equal(mode, player.Lobby.Hear(RoomPushes.StartGame).GameMode);
        player.Join(room);
        servers.Run(0.2);
        Assert.Equal(drivers, player.State.Players.Count);
    }

    private void Report(ScriptedPlayer player)
    {
        output.WriteLine(string.Join(", ", player.States.Select(state => $"{state.State} at {(state.AtMs - player.States[0].AtMs) / 1000.0}")));
        output.WriteLine($"place {player.Seat.Rank}, beaten {player.Own.TotalPkDefeatCount}, gold {player.Own.Gold}, HP {player.Own.HP}, car {player.Seat.Car.Id}");
        output.WriteLine(string.Join(", ", player.Heard.GroupBy(static push => push.Descriptor.Name).Select(static kind => $"{kind.Key} {kind.Count()}")));
    }
}
