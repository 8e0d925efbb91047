using Tovan.Engine;
using Tovan.StateSync;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What belongs to one match besides its data and views: marks of goals, services of other areas (<see cref="MatchServices"/>), and how the mode ends.</summary>
public abstract partial class PlayManager : IDisposable
{
    private const string CarManagerLocation = "Assets/Vantorra/BundleResources/Car/CarManager";

    private IMatchService[] _services = [];
    private readonly CancellationTokenSource _exit = new();

    /// <summary>That of the current match; none between matches.</summary>
    public static PlayManager? Ins { get; private set; }

    public GameBaseController controller { get; private set; } = null!;

    public DataManager data { get; private set; } = null!;

    public ViewManager view { get; private set; } = null!;

    public DestinationManager destinationManager { get; private set; } = null!;

    /// <summary>The opening of the waiting state has begun, so the race can begin in the usual way.</summary>
    public bool triggerWaiting { get; set; }

    /// <summary>The screens of the waiting state are in place.</summary>
    public bool waitingFinish { get; set; }

    /// <summary>The location of the scene in which the match takes place.</summary>
    public string MapId { get; set; } = "";

    /// <summary>The streamer of the ground; -1 until there is one.</summary>
    public int BigStreamerId { get; set; } = -1;

    /// <summary>The streamer of bridges, and of all else that is as large; -1 until there is one.</summary>
    public int BridgeStreamerId { get; set; } = -1;

    /// <summary>Ends when the match is left. Whatever waits for something in the match waits with it.</summary>
    public CancellationToken ExitToken => _exit.Token;

    /// <summary>Whether stunts bring points in this mode.</summary>
    public virtual bool CountsStunts => true;

    public void Init(GameBaseController gameController)
    {
        Ins = this;
        controller = gameController;
        data = gameController.DataManager;
        view = gameController.ViewManager;
    }

    public void StartGame()
    {
        LoadCarManager();
        destinationManager = new DestinationManager();
        _services = MatchServices.Make();
        foreach (IMatchService service in _services)
        {
            service.OnStartGame(this);
        }
    }

    /// <summary>The service of that kind; null as long as its area has none.</summary>
    public T? Service<T>() where T : class, IMatchService => _services.OfType<T>().FirstOrDefault();

    /// <summary>Awaited between the world's loading and the making of the views.</summary>
    public virtual async GameTask LoadViewDependency()
    {
        foreach (IMatchService service in _services)
        {
            await service.OnLoadView(this);
        }

        await destinationManager.GetReady();
        await FirstSights.GetReady(ExitToken);
    }

    public virtual void OnGameInitialized()
    {
        foreach (IMatchService service in _services)
        {
            service.OnGameInitialized(this);
        }
    }

    public async GameTask OnRaceBegins()
    {
        foreach (IMatchService service in _services)
        {
            await service.OnRaceBegins(this);
        }
    }

    public void OnGameStateChange(GameState state)
    {
        foreach (IMatchService service in _services)
        {
            service.OnGameStateChange(this, state);
        }
    }

    public virtual void OnUpdate(float dt)
    {
        foreach (IMatchService service in _services)
        {
            service.OnUpdate(dt);
        }
    }

    public void OnGameOver()
    {
    }

    /// <summary>Views go first: they still need what is taken down after them. A fault in one part leaves none of the others standing.</summary>
    public virtual void OnGameExit()
    {
        Kernel.Event.Invoke(EventName.ON_GAME_EXIT);
        _exit.Cancel();
        Guard.Run(((IViewManager)view).OnDestroy);
        Guard.Run(destinationManager.Dispose);
        for (int i = _services.Length - 1; i >= 0; i--)
        {
            Guard.Run(_services[i], service => service.OnGameExit(this));
        }

        _services = [];
        controller.onGameStateChange = null;
        UnloadCarManager();
    }

    public void Dispose()
    {
        _exit.Dispose();
        if (Ins == this)
        {
            Ins = null;
        }
    }

    protected virtual void LoadCarManager()
    {
        if (Kernel.Inst.Assets?.InstantiateSync(CarManagerLocation) is { } cars)
        {
            EngineObject.KeepAcrossScenes(cars);
        }
    }

    protected virtual void UnloadCarManager()
    {
        if (CarManager.Instance is { } cars)
        {
            EngineObject.Destroy(cars.SceneObject);
        }
    }
}
