using Google.Protobuf;
using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.LocalServer;
using Tovan.Network.Configs;
using Tovan.PerformanceMoniter;
using Tovan.Protocol;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;
using Tovan.Vantorra.Tests;
using VantorraV2.Http.PeripheralSystem.User;

namespace Tovan.Vantorra.GamePlay.Tests.Match;

/// <summary>The game without a window, from the lobby's connection to the match and back, and its servers. One clock for all, which only the test moves.</summary>
internal sealed class PlayedGame : IDisposable
{
    private const string Salt = "TestSalt0TestSalt0AB";
    private const string Key = "test key";
    private const int StepMs = 100;
    private const int FramesPerStep = 5;

    /// <summary>All that takes no game time is there after a few frames.</summary>
    private const int MostFrames = 10_000;

    private readonly HashSet<string> _open = [];
    private long _nowMs = new DateTimeOffset(2026, 3, 1, 12, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();

    /// <param name="withWorld">There is land to drive on.</param>
    public PlayedGame(int seed = 1, bool withWorld = false)
    {
        Clock.SetUtc(_nowMs);
        ConfigManager.Inst.Init();
        ConfigManager.Inst.SetProperty(AppConst.HttpSignSalt, Salt);
        ConfigManager.Inst.SetProperty(AppConst.HttpSignKey, Key);
        Servers = LocalServers.Start(new LocalServerOptions
        {
            SignSalt = Salt,
            SignKey = Key,
            HttpPort = 0,
            LobbyPort = 0,
            MatchPort = 0,
            AccountFile = Path.Combine(DataFolder.Path, $"accounts-{Guid.NewGuid():N}.json"),
            MatchStep = TimeSpan.Zero,
            Seed = seed,
        });
        ServerConfig.HttpServer = Servers.HttpAddress;
        AssetsManager assets = new();
        Core.Core core = Kernel.Inst;
        core.RegisterModule(assets).RegisterModule(new Account.AccountManager()).RegisterModule(new GameplayConfig())
            .RegisterModule(Screens).RegisterModule(new LogicNetwork()).RegisterModule(Lobby).RegisterModule(Module);
        if (withWorld)
        {
            core.RegisterModule(new PerformanceManager()).RegisterModule(new WorldStreamer.WorldStreamer()).RegisterModule(new Navigation.NavigationManager())
                .RegisterModule(new Car.LogicInteractiveEnvironment());
        }

        Assets.Provide(Const.WeakGuideMgrPrefab, static () => Template.Make("WeakGuide", static _ => { })); // hints come from the tutorial, which is not here
        assets.SetDefaultPackage("DefaultPackage");
        GameTask run = core.RunAsync();
        Wait(() => run.IsDone, "the modules");
        GameTask tables = core.GetModule<IGameplayConfig>()!.LoadConfig();
        Wait(() => tables.IsDone, "the tables");
        Lobby.Answers[nameof(IGamingPeripheralSystem.RequestBatchFetchUserInfo)] = Fetch;
        Screens.Answers[nameof(IUIManager.OpenPanel)] = arguments => _open.Add((string)arguments[0]!);
        Screens.Answers[nameof(IUIManager.ClosePanel)] = arguments => _open.Remove((string)arguments[0]!);
        Screens.Answers[nameof(IUIManager.ActiveSelf)] = arguments => _open.Contains((string)arguments[0]!);
        Eye.Open();
        SignIn();
    }

    public LocalServers Servers { get; }

    public LogicGamePlay Module { get; } = new();

    /// <summary>What was asked of the screens.</summary>
    public StandIn Screens { get; } = StandIn.For<IUIManager>();

    public StandIn Lobby { get; } = StandIn.For<IGamingPeripheralSystem>();

    public int Uid { get; private set; }

    public double Seconds { get; private set; }

    public GameCenterConnection LobbyLine => Kernel.Inst.GetModule<ILogicNetwork>()!.GetGameCenterConnection();

    public GameLogicConnection? MatchLine => Module.GameController?.Connection;

    public DataManager? Data => PlayManager.Ins?.data;

    /// <summary>What the last match handed to the hall.</summary>
    public Dictionary<string, string>? HallParameters => Lobby.Calls.LastOrDefault(static call => call is { Name: nameof(IGamingPeripheralSystem.EnterState), Arguments.Length: 3 })
        .Arguments?[2] as Dictionary<string, string>;

    /// <summary>Runs ten times a second.</summary>
    public Action? Play { get; set; }

    /// <summary>All panels that were opened, in their order.</summary>
    public IEnumerable<string> Opened => Screens.Calls.Where(static call => call.Name == nameof(IUIManager.OpenPanel)).Select(static call => (string)call.Arguments[0]!);

    /// <summary>What the hall does: a waiting room, then the search for others.</summary>
    public void PressStart(int waitingRoomMode)
    {
        LobbyLine.RequestCreateRoom(new() { GameMode = waitingRoomMode });
        Wait(() => Module.RoomInfo is not null, "a room");
        LobbyLine.RequestMatchInTeam(null, static () => Assert.Fail("The lobby does not look for a match."));
    }

    /// <summary>A match that players made up themselves.</summary>
    public void StartRoom(int mode)
    {
        LobbyLine.RequestCreateRoom(new() { GameMode = mode, AddAI = true });
        Wait(() => Module.RoomInfo is not null, "a room");
        LobbyLine.RequestStartGame(null);
    }

    /// <summary>The result's or the settings' "back to the hall".</summary>
    public void Leave()
    {
        Module.RequestExitGame();
        RunUntil(() => HallParameters is not null, 5, "the hall");
    }

    /// <summary>Runs until it holds.</summary>
    public void RunUntil(Func<bool> holds, double atMostSeconds, string what)
    {
        double end = Seconds + atMostSeconds;
        while (!holds())
        {
            Assert.True(Seconds < end, $"Waited {atMostSeconds} s in vain for {what}.");
            Step();
        }
    }

    public void Run(double seconds)
    {
        double end = Seconds + seconds - 1e-6;
        while (Seconds < end)
        {
            Step();
        }
    }

    public TReply Call<TRequest, TReply>(HttpOperation<TRequest, TReply> operation, TRequest request)
        where TRequest : class, IMessage<TRequest>, new()
        where TReply : class, IMessage<TReply>, new()
    {
        TReply? reply = null;
        Kernel.Inst.GetModule<ILogicNetwork>()!.HttpRequestPostAsync(operation.Path, ProtoJson.Write(request), (success, data, code, message) =>
        {
            Assert.True(success, $"{code} {message}");
            Assert.True(ProtoJson.TryRead(data, out reply, out string? error), error);
        }, 3);
        Wait(() => reply is not null, operation.Name);
        return reply!;
    }

    public void Dispose()
    {
        Kernel.Inst.Close();
        Servers.Dispose();
        Clock.SetUtc(0);
    }

    /// <summary>Frames that take no time.</summary>
    public static void Wait(Func<bool> holds, string what)
    {
        for (int frame = 0; !holds(); frame++)
        {
            Assert.True(frame < MostFrames, $"Waited in vain for {what}.");
            SharedClock.Settle();
            SharedClock.RunFrame(0);
        }
    }

    private void Step()
    {
        SharedClock.SetUtc(_nowMs += StepMs);
        Seconds += StepMs / 1000.0;
        Servers.Step();
        SharedClock.Settle();
        Play?.Invoke();
        for (int i = 0; i < FramesPerStep; i++)
        {
            SharedClock.RunFrame(StepMs / 1000.0 / FramesPerStep);
        }
    }

    private void SignIn()
    {
        LoginGuestSc guest = Call(HttpOperations.LoginGuest, new LoginGuestCs { Manufacturer = Device.Manufacturer });
        Uid = guest.UserInfo.UserBaseInfo.Uid;
        Kernel.Inst.Account!.SetUid(Uid);
        Kernel.Inst.Account!.SetSid(guest.Sid);
        bool isIn = false;
        LobbyLine.ActionService.OnSyncNoRoom += () => isIn = true;
        Kernel.Inst.GetModule<ILogicNetwork>()!.ConnectGameCenter(Uid, Servers.LobbyAddress.Address.ToString(), Servers.LobbyAddress.Port);
        Wait(() => isIn, "the lobby");
    }

    private object? Fetch(object?[] arguments)
    {
        BatchFetchUserInfoCs request = new();
        request.UidList.AddRange((List<int>)arguments[0]!);
        Kernel.Inst.GetModule<ILogicNetwork>()!.HttpRequestPostAsync(HttpOperations.BatchFetchUserInfo.Path, ProtoJson.Write(request), (success, data, code, message) =>
        {
            Assert.True(ProtoJson.TryRead(data, out BatchFetchUserInfoSc? reply, out string? error), error);
            ((Action<object>)arguments[1]!)(reply);
        }, 3);
        return null;
    }
}
