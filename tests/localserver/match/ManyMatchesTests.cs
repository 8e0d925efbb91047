using Tovan.Protocol;
using VantorraV2;

namespace Tovan.LocalServer.Tests;

/// <summary>The servers run beside the game, for hours: matches must not leave anything behind.</summary>
public sealed class ManyMatchesTests(ITestOutputHelper output) : FreshWorld
{
    private const int Matches = 5;

    [Fact]
    public void Five_matches_at_once_for_ten_minutes_keep_the_memory_level()
    {
        using SteppedServers servers = new();
        ScriptedPlayer[] players = [.. Enumerable.Range(1, Matches).Select(number => servers.SignIn($"device-{number}"))];
        foreach (ScriptedPlayer player in players)
        {
            Start(servers, player);
        }

        Assert.Equal(Matches, servers.World.Matches.Count);
        List<long> megabytes = [];
        for (int minute = 0; minute < 10; minute++)
        {
            for (int second = 0; second < 60; second++)
            {
                servers.Run(1);
                foreach (ScriptedPlayer player in players.Where(static player => player.State.State == (int)GameState.GameStateResult))
                {
                    player.Ask(MatchOperations.ExitGame, new ExitGameReq());
                    Start(servers, player);
                }
            }

            megabytes.Add(GC.GetTotalMemory(forceFullCollection: true) / 1024 / 1024);
        }

        output.WriteLine(string.Join(", ", megabytes) + " MB");
        Assert.InRange(megabytes[^1] - megabytes[0], -1000, 5);
    }

    private static void Start(SteppedServers servers, ScriptedPlayer player)
    {
        player.Heard.Clear();
        servers.StartBattle(100021, player);
    }
}
