using Tovan.Engine;

namespace Tovan.LocalServer.Tests;

/// <summary>Servers that stand still until the test moves the clock, which all of them and all players go by.</summary>
internal sealed class SteppedServers : IDisposable
{
    public const int StepMs = 100;

    private readonly List<ScriptedPlayer> _players = [];
    private long _nowMs = new DateTimeOffset(2026, 3, 1, 12, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();

    public SteppedServers(int seed = 1, bool isForDevelopers = false)
    {
        Clock.SetUtc(_nowMs);
        Servers = LocalServers.Start(new LocalServerOptions
        {
            SignSalt = WirePeer.Salt,
            SignKey = WirePeer.Key,
            HttpPort = 0,
            LobbyPort = 0,
            MatchPort = 0,
            AccountFile = QuickServers.NewAccountFile(),
            MatchStep = TimeSpan.Zero,
            Seed = seed,
            DeveloperMode = isForDevelopers,
        });
    }

    public LocalServers Servers { get; }

    public World World => Servers.World;

    public long NowMs => _nowMs;

    public ScriptedPlayer SignIn(string device)
    {
        ScriptedPlayer player = new(this, device);
        _players.Add(player);
        return player;
    }

    public void Run(double seconds)
    {
        for (int ms = 0; ms < seconds * 1000; ms += StepMs)
        {
            Step();
        }
    }

    /// <summary>Gives the seconds that it took.</summary>
    public double RunUntil(Func<bool> isReached, double atMostSeconds, string what)
    {
        for (int ms = 0; ms <= atMostSeconds * 1000; ms += StepMs)
        {
            if (isReached())
            {
                return ms / 1000.0;
            }

            Step();
        }

        Assert.Fail($"Waited {atMostSeconds} s in vain for {what}.");
        return 0;
    }

    public void Dispose()
    {
        foreach (ScriptedPlayer player in _players)
        {
            player.Dispose();
        }

        Servers.Dispose();
        Clock.SetUtc(0);
    }

    private void Step()
    {
        Clock.SetUtc(_nowMs += StepMs);
        Servers.Step();
        foreach (ScriptedPlayer player in _players)
        {
            player.Step();
        }
    }
}
