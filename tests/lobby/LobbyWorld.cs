using System.Diagnostics;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.LocalServer;
using Tovan.LocalServer.Tests;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.Entry.Tests;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Tests;

namespace Tovan.Vantorra.GamingPeripheralSystem.Tests;

/// <summary>The whole game without a window, from the start of its modules on, with servers that can be made to misbehave.</summary>
public abstract class LobbyWorld : FreshWorld
{
    /// <summary>Only a failure takes that long.</summary>
    private const double PatienceSeconds = 120;

    protected LobbyWorld(bool isForDevelopers = false)
    {
        Clock.SetUtc(0);
        Preferences.DeleteAll();
        ConfigManager.Inst.Init();
        ConfigManager.Inst.SetProperty(AppConst.IsDebug, isForDevelopers ? "true" : "false");
        ConfigManager.Inst.SetProperty(AppConst.HttpSignSalt, WirePeer.Salt);
        ConfigManager.Inst.SetProperty(AppConst.HttpSignKey, WirePeer.Key);
        Servers = StartServers(0, 0);
        Net = new FaultyNet(Servers.HttpAddress);
        ServerConfig.Init();
        ServerConfig.HttpServer = Net.Address;
        Listen();
    }

    internal LocalServers Servers { get; private set; }

    internal FaultyNet Net { get; }

    internal LogLines Log { get; } = new();

    /// <summary>What the player was told in passing.</summary>
    protected List<string> Tips { get; } = [];

    protected static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    protected static UserInfoModule Profile => Lobby.GetModule<UserInfoModule>()!;

    protected static bool IsInHall => Lobby.GetCurrentState() is HallModule && IsOpen(PanelName.HallPanel) && !IsOpen(PanelName.LoadingPanel);

    public override void Dispose()
    {
        base.Dispose();
        Net.Dispose();
        Servers.Dispose();
        Log.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>The servers go, and others come in their place, which have never seen anybody.</summary>
    protected void ReplaceServers()
    {
        int http = new Uri(Servers.HttpAddress).Port;
        int lobby = Servers.LobbyAddress.Port;
        Servers.Dispose();
        Servers = StartServers(http, lobby);
    }

    protected static void Start() => new SceneObject("Entry").AddComponent<Entry.Main>();

    /// <summary>The program is closed and started again; the player's folder and the servers stay.</summary>
    protected void StartAgain()
    {
        Kernel.Inst.Close();
        FrameLoop.Reset();
        Listen();
        Start();
    }

    protected static bool IsOpen(string panel) => Kernel.Inst.UI?.ActiveSelf(panel) == true;

    /// <summary>Frames until it holds. Servers need real time, during which the game's stands still: a busy machine uses up nobody's patience.</summary>
    protected void WaitUntil(Func<bool> holds, string what)
    {
        long start = Stopwatch.GetTimestamp();
        while (!holds())
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > PatienceSeconds)
            {
                string log = string.Join('\n', Log.All.Where(static line => !line.StartsWith("GetString", StringComparison.Ordinal)).Select(static line => line.Split('\n')[0]).TakeLast(20));
                Assert.Fail($"Waited in vain for {what}. State: {Lobby?.GetCurrentState()}, calls: {string.Join(' ', Net.Paths.Where(static path => !path.EndsWith("Heartbeat", StringComparison.Ordinal)).TakeLast(12))}, tips: {string.Join(" | ", Tips)}\n{log}");
            }

            FrameLoop.RunFrame(SharedClock.IsSettled ? 0.02 : 0);
            Thread.Sleep(1);
        }
    }

    protected static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }

    /// <summary>A part of a panel that is open, by a path that begins anywhere in it.</summary>
    protected static T Part<T>(string panel, string path) where T : Component
    {
        Assert.True(IsOpen(panel), $"{panel} is not open.");
        (string first, string rest) = path.Split('/', 2) is [var head, var tail] ? (head, tail) : (path, "");
        Transform? start = PanelMgr.Inst.GetPanelInfo(panel)!.UIBasePanel!.OwnerRectTransform.FindDeep(first);
        return (rest == "" ? start : start?.Find(rest)) is { } found && found.GetComponent<T>() is { } part
            ? part
            : throw new InvalidOperationException($"{panel} has no {path}.");
    }

    /// <summary>Waits until the button can be pressed: panels fade in.</summary>
    protected void Press(string panel, string path)
    {
        WaitUntil(() => IsOpen(panel) && Part<Button>(panel, path).CanInteract, $"{panel}'s {path}");
        Press(Part<Button>(panel, path));
    }

    /// <summary>A row or cell that is shown, or a button in it.</summary>
    protected void PressEntry(string panel, string list, int index, string? path = null)
    {
        RectTransform entry = Part<RecycledView>(panel, list).ShownAt(index).Rect;
        Button button = (path is null ? entry : entry.FindDeep(path)!).GetComponent<Button>()!;
        WaitUntil(() => button.CanInteract, $"entry {index} of {list}");
        Press(button);
    }

    /// <summary>The button that raises this event; buttons that only do that have no name.</summary>
    protected void PressEvent(string panel, string raised)
    {
        WaitUntil(() => IsOpen(panel), panel);
        Button button = PanelMgr.Inst.GetPanelInfo(panel)!.UIBasePanel!.OwnerGameObject.GetComponentsInChildren<QaviBind.UIEventBindClick>(includeInactive: true)
            .Single(click => click.EventName == raised).GetComponent<Button>()!;
        WaitUntil(() => button.CanInteract, raised);
        Press(button);
    }

    private void Listen() => Kernel.Event.AddListener(UIEventName.CommonTip, (string text) => Tips.Add(text));

    protected static void Press(Button button)
    {
        PointerEvent press = new();
        foreach (IPointerClick part in button.SceneObject.GetComponents<IPointerClick>())
        {
            part.OnPointerClick(press);
        }
    }

    /// <summary>A new player in the hall, with a room.</summary>
    protected void EnterHall()
    {
        Start();
        BecomeSomebody("Dune Fox");
        WaitUntil(static () => Kernel.Inst.GetModule<LogicDefines.Interfaces.IGamePlay>()!.RoomInfo is not null, "a room");
    }

    /// <summary>What a new player does, up to the hall.</summary>
    protected void BecomeSomebody(string name)
    {
        WaitUntil(static () => IsOpen(PanelName.LoginCharacterCreationPanel), "the question who the player wants to be");
        Part<InputField>(PanelName.LoginCharacterCreationPanel, "TsfNicknameInputBox").Value = name;
        Press(PanelName.LoginCharacterCreationPanel, "BtnNext");
        WaitUntil(static () => IsInHall, "the hall");
    }

    private static LocalServers StartServers(int httpPort, int lobbyPort) => LocalServers.Start(new LocalServerOptions
    {
        NotesOfNewAccounts = LocalServerOptions.HadLessons,
        SignSalt = WirePeer.Salt,
        SignKey = WirePeer.Key,
        HttpPort = httpPort,
        LobbyPort = lobbyPort,
        HasCompany = false,
        AccountFile = Path.Combine(DataFolder.Path, $"accounts-{Guid.NewGuid():N}.json"),
        MatchingTime = TimeSpan.FromMinutes(1),
    });
}
