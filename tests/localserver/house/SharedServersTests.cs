using System.Diagnostics;
using System.Net.Sockets;
using Tovan.Engine;

namespace Tovan.LocalServer.Tests;

/// <summary>The servers as a process of their own, with several games that come and go.</summary>
public sealed class SharedServersTests
{
    private static readonly Greeting s_greeting = new(Greeting.ThisBuild, "", null);

    private readonly ServersHome _home = new(Directory.CreateTempSubdirectory().FullName, graceSeconds: 2);

    [Fact]
    public void Games_that_start_together_share_servers_which_outlive_each_and_end_after_the_last()
    {
        Visit[] games = new Visit[3];
        Parallel.For(0, games.Length, i => games[i] = Visit.Begin(_home, s_greeting));
        Assert.Single(games.Select(static game => game.Welcome.HttpAddress).Distinct());
        games[0].Dispose();

        using Process servers = Process.GetProcessById(ProcessId());
        servers.Kill();
        games[1].WaitForEnd(TimeSpan.FromMilliseconds(1));
        using Visit next = Visit.Begin(_home, s_greeting);
        Assert.Equal(games[1].Welcome.HttpAddress, next.Welcome.HttpAddress);

        using Process others = Process.GetProcessById(ProcessId());
        Assert.False(others.WaitForExit(100));
        next.Dispose();
        Assert.True(others.WaitForExit(60_000), "The servers go on although nobody is there.");
        Assert.False(File.Exists(_home.Door));
    }

    [Fact]
    public void A_game_of_another_version_gets_servers_of_its_own_unless_others_play_there()
    {
        using Visit old = Visit.Begin(_home, s_greeting);
        int process = ProcessId();
        using Visit guest = Visit.Begin(_home, s_greeting with { Build = "newer" });
        Assert.Equal(process, ProcessId());
        old.Dispose();
        guest.Dispose();

        // They end, and the game starts those that came with it.
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                using Visit? alone = Visit.TryBegin(_home, s_greeting with { Build = "newer" });
                return alone is null;
            },
            120_000));
    }

    /// <summary>The system takes only short paths for a door.</summary>
    [Fact]
    public void Two_games_meet_however_long_the_path_of_their_data_is()
    {
        ServersHome home = new(Path.Combine(_home.Folder, new string('x', 90), "home"), graceSeconds: 0);
        using Visit anna = Visit.Begin(home, s_greeting);
        using Visit ben = Visit.Begin(home, s_greeting);
        Assert.Equal(anna.Welcome.HttpAddress, ben.Welcome.HttpAddress);
        Assert.True(File.Exists(home.Door));
    }

    [Fact]
    public void Frozen_servers_are_ended_and_others_take_their_place()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Nothing can be frozen there by a signal.");
        using Visit first = Visit.Begin(_home, s_greeting);
        using Process frozen = _home.FindProgram()!;
        Assert.Equal(ProcessId(), frozen.Id);
        try
        {
            Process.Start("kill", ["-STOP", $"{frozen.Id}"]).WaitForExit();

            // The signal has been sent then, but the process may run on for a moment.
            Assert.True(!OperatingSystem.IsLinux() || SpinWait.SpinUntil(() => Caller.IsStopped(frozen.Id), 60_000));
            using Visit next = Visit.Begin(_home, s_greeting);
            Assert.True(frozen.HasExited);
            Assert.NotEqual(frozen.Id, ProcessId());
        }
        finally
        {
            frozen.Kill();
        }
    }

    /// <summary>Such as a program that could read the folder before it was the player's alone.</summary>
    [Fact]
    public void Whoever_holds_the_servers_place_without_being_servers_loses_it()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "A held file cannot be replaced there.");
        _home.Open();
        using FileStream stranger = new(Path.Combine(_home.Folder, "servers.lock"), FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        Assert.Null(_home.TryHold());
        using FileStream? hold = _home.TryHoldInstead();
        Assert.NotNull(hold);
        Assert.Null(_home.TryHold());
        Assert.Null(_home.TryHoldInstead());
    }

    [Fact]
    public void Where_nothing_can_be_kept_a_game_hears_so_at_once_and_no_copy_is_left()
    {
        string file = Path.Combine(_home.Folder, "file");
        File.WriteAllText(file, "");
        ServersHome home = new(Path.Combine(file, "home"));
        string[] before = Directory.GetDirectories(Path.GetTempPath());
        long start = Environment.TickCount64;
        Assert.Throws<IOException>(() => Visit.Begin(home, s_greeting));
        Assert.InRange(Environment.TickCount64 - start, 0, 20_000);
        Assert.Equal(1, ServersProgram.Run(home, isForGames: true));
        Assert.Equal(before, Directory.GetDirectories(Path.GetTempPath()));
    }

    private int ProcessId()
    {
        using Socket line = PrivateLines.Enter(_home.Door, patienceMs: 1_000);
        return Caller.Of(line).Process;
    }
}
