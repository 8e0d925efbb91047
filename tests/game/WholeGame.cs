using System.Numerics;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.LocalServer;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.Tests;

/// <summary>The game as players have it, all modules and screens, with its own servers. One clock for all, which its owner moves frame by frame.</summary>
internal sealed class WholeGame : IDisposable
{
    private const string Salt = "TestSalt0TestSalt0AB";
    private const string Key = "test key";

    private const int StepsPerSecond = 10;

    private static readonly long s_startMs = new DateTimeOffset(2026, 3, 1, 12, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();

    private readonly int _framesPerSecond;
    private readonly Func<int, int, int, LocalServers> _startServers;
    private LocalServers? _servers;

    /// <param name="withLessons">A new player's first start leads to the lessons.</param>
    /// <param name="guestOf">The servers of another game, which the player visits; none for servers of his own.</param>
    /// <param name="isForDevelopers">With the console, and servers that obey it.</param>
    public WholeGame(int seed = 1, bool withLessons = false, int framesPerSecond = 50, string? guestOf = null, bool isForDevelopers = false)
    {
        _framesPerSecond = framesPerSecond;
        FrameSeconds = 1.0 / framesPerSecond;
        Clock.SetUtc(s_startMs);
        Preferences.DeleteAll();
        if (!withLessons)
        {
            // As the lessons leave it.
            Preferences.SetInt(SettingsKey.SelectedGameMode, int.TryParse(Environment.GetEnvironmentVariable("MODE"), out int mode) ? mode : (int)GameMode.RankTeam1v1WaitingRoom);
        }

        ConfigManager.Inst.Init();
        ConfigManager.Inst.SetProperty(AppConst.IsDebug, isForDevelopers ? "true" : "false");
        ConfigManager.Inst.SetProperty(AppConst.HttpSignSalt, Salt);
        ConfigManager.Inst.SetProperty(AppConst.HttpSignKey, Key);
        string accounts = Path.Combine(DataFolder.Path, $"accounts-{Guid.NewGuid():N}.json");
        _startServers = (httpPort, lobbyPort, matchPort) => LocalServers.Start(new LocalServerOptions
        {
            SignSalt = Salt,
            SignKey = Key,
            HttpPort = httpPort,
            LobbyPort = lobbyPort,
            MatchPort = matchPort,
            AccountFile = accounts,
            MatchStep = TimeSpan.Zero,
            Seed = seed,
            NotesOfNewAccounts = withLessons ? "" : LocalServerOptions.HadLessons,
        });
        _servers = guestOf is not null ? null : _startServers(0, 0, 0);
        ServerConfig.HttpServer = guestOf ?? Servers.HttpAddress;
        new SceneObject("Entry").AddComponent<Entry.Main>();
    }

    /// <summary>Its own; a guest has none.</summary>
    public LocalServers Servers => _servers!;

    public int Frame { get; private set; }

    /// <summary>Frames by which the servers' steps lie off the game's: no two clocks agree for long.</summary>
    public int ServerPhase { get; set; }

    public static double FrameSeconds { get; private set; }

    public double Seconds => Frame * FrameSeconds;

    public static bool IsOpen(string panel) => Kernel.Inst.UI?.ActiveSelf(panel) == true;

    /// <summary>A part of an open panel; none while the panel or the part is not there.</summary>
    /// <param name="name">Or its path, where several have the same name.</param>
    public static T? Part<T>(string panel, string name) where T : Component =>
        IsOpen(panel) && PanelMgr.Inst.GetPanelInfo(panel)?.UIBasePanel?.OwnerRectTransform is { } root && (root.Find(name) ?? root.FindDeep(name)) is { } found ? found.GetComponent<T>() : null;

    /// <summary>Presses a button as soon as a player could. True once it was pressed.</summary>
    public static bool TryPress(string panel, string name)
    {
        if (Part<Button>(panel, name) is not { CanInteract: true } button || !button.SceneObject.ActiveInHierarchy)
        {
            return false;
        }

        PointerEvent press = new();
        foreach (IPointerClick part in button.SceneObject.GetComponents<IPointerClick>())
        {
            part.OnPointerClick(press);
        }

        return true;
    }

    /// <summary>Before each frame: moves the clock, and the servers with it.</summary>
    /// <returns>Whether the servers had something to say.</returns>
    public bool Tick()
    {
        Frame++;
        SharedClock.SetUtc(s_startMs + (Frame * 1000L / _framesPerSecond));
        bool isStep = (Frame + ServerPhase) % (_framesPerSecond / StepsPerSecond) == 0;
        if (isStep)
        {
            _servers?.Step();
        }

        return isStep;
    }

    /// <summary>The player's program dies. He starts it again at once.</summary>
    public static void Restart()
    {
        Kernel.Inst.Close();
        FrameLoop.Reset();
        new SceneObject("Entry").AddComponent<Entry.Main>();
    }

    /// <summary>The servers die, and with them all that they did not store. Others take their place.</summary>
    public void ReplaceServers()
    {
        (int http, int lobby, int match) = (new Uri(Servers.HttpAddress).Port, Servers.LobbyAddress.Port, Servers.MatchAddress.Port);
        Servers.Dispose();
        _servers = _startServers(http, lobby, match);
    }

    /// <summary>Changes the servers' world as no player could.</summary>
    public void Change(Action change)
    {
        lock (Servers.World.Gate)
        {
            change();
        }
    }

    /// <summary>Puts a car somewhere, as after a broken line.</summary>
    public void Put(int uid, Vector3 place, Vector3 towards) => Change(() =>
    {
        LiveMatch match = Servers.World.Matches.Values.Single();
        Driver driver = match.Get(uid);
        match.Motion.Put(driver, place, towards);
        driver.NeedsWholeState = true;
    });

    /// <summary>A frame in which a player may do something.</summary>
    /// <param name="isStep">The servers have just had something to say.</param>
    /// <param name="isAlone">No other game could make them speak.</param>
    public static void RunFrame(bool isStep, Action? play = null, bool isAlone = true)
    {
        if (isStep)
        {
            SharedClock.Settle();
        }

        play?.Invoke();
        SharedClock.RunFrame(FrameSeconds, isAlone);
    }

    public void Dispose()
    {
        Kernel.Inst.Close();
        _servers?.Dispose();
        Clock.SetUtc(0);
    }
}
