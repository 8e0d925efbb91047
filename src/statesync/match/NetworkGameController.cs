/*
 * Joins a data manager, a view manager and an optional state machine for one match. Init wires
 * them, Start opens the gate for the frame calls, and the update methods then drive views and
 * states. Model creation and removal reported by the data manager are passed on to the view
 * manager, while game state changes go through the state machine first. A derived class must
 * supply both managers before Init, since they start as null, and fills the init hooks it needs.
 */
using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>Ties the models, views and states of one match together and runs them from the frame loop.</summary>
public abstract class NetworkGameController
{
    /// <summary>Game mode.</summary>
    public Action<int>? OnStartLoadGameScene;

    /// <summary>Scene name, how it joins the others, and what to call with its name when it is there.</summary>
    public Action<string, SceneLoadMode, Action<string>>? OnLoadSceneAsyncWithCallback;

    /// <summary>Awaited while the match's scene loads; takes the game mode.</summary>
    public Func<int, GameTask>? OnLoadingGameScene;

    /// <summary>Game mode.</summary>
    public Action<int>? OnGameSceneLoaded;

    /// <summary>Whether the match was entered.</summary>
    public Action<bool>? OnEnterGame;

    public Action? OnGameOverBefore;

    public Action? OnGameOver;

    protected IDataManager _dataManager = null!;
    protected IViewManager _viewManager = null!;
    protected bool start;
    protected bool dataInit;
    protected bool _isReconnected;
    protected string _ip = "127.0.0.1";
    protected int _port = 12001;
    protected int _selfUid;
    protected int _rid;
    /// <summary>
    /// Maps a game state number to the name its state is registered under in the machine; while
    /// null, no state is forced.
    /// </summary>
    protected Dictionary<int, string>? _stateToName;

    /// <summary>
    /// Starts with an empty handler so that GameExit can call it without a null check.
    /// </summary>
    public event Action OnGameExit = static () => { };

    /// <summary>Last state, new state, end time in milliseconds.</summary>
    public Action<int, int, long>? onGameStateChange { get; set; }

    public FSMSystem? _fsmSystem { get; set; }

    public IDataManager DataManager => _dataManager;

    public IViewManager ViewManager => _viewManager;

    public bool IsReconnected => _isReconnected;

    public void SetNetworkAddress(string ip, int port)
    {
        _ip = ip;
        _port = port;
    }

    public void SetUid(int uid) => _selfUid = uid;

    public int SelfUid() => _selfUid;

    public void SetRid(int rid) => _rid = rid;

    public int GetRid() => _rid;

    public void SetIsReconnected(bool isReconnected) => _isReconnected = isReconnected;

    public bool IsStart() => start;

    /// <summary>The first full snapshot has been applied.</summary>
    public void OnDataInited() => dataInit = true;

    public bool CheckDataInited() => dataInit;

    public virtual void Init()
    {
        // Both managers are initialised before the views receive the data manager, and the hooks
        // run last, so overrides can rely on both.
        _viewManager.OnInit();
        _dataManager.OnInit();
        _viewManager.SetDataManager(_dataManager);
        InitProtoEvent();
        InitViewEvent();
        InitDataEvent();
        InitStates();
    }

    public virtual void Start()
    {
        start = true;
        _dataManager.OnStart();
        _viewManager.Start();
    }

    public virtual void InitProtoEvent()
    {
    }

    public virtual void InitViewEvent()
    {
    }

    public virtual void InitStates()
    {
    }

    public virtual void InitDataEvent()
    {
        // DataManager keeps one handler per event, so binding here replaces whatever was bound
        // before.
        _dataManager.BindCreateDataObjectEvent(OnCreateDataObject);
        _dataManager.BindRemoveDataObjectEvent(OnRemoveDataObject);
        _dataManager.BindOnGameStateChangeEvent(OnGameStateChange);
    }

    public virtual void OnCreateDataObject(int dataType, IBaseObject data, int id) => _viewManager.CreateViewByDataObject(dataType, data, id);

    public virtual void OnRemoveDataObject(int dataType, IBaseObject data, int id) => _viewManager.RemoveViewByDataObject(dataType, data, id);

    /// <summary>States are entered before any listener or view hears of the change.</summary>
    public virtual void OnGameStateChange(int lastState, int newState, long stateEndTimestamp)
    {
        // A state without a name in the map leaves the machine where it is, but listeners and
        // views are still told.
        if (_fsmSystem is not null && _stateToName is not null && _stateToName.TryGetValue(newState, out string? name))
        {
            _fsmSystem.ForceTransition(name, lastState, newState, stateEndTimestamp);
        }

        onGameStateChange?.Invoke(lastState, newState, stateEndTimestamp);
        _viewManager.OnGameStateChange(lastState, newState, stateEndTimestamp);
    }

    public virtual void Destroy()
    {
        start = false;
        // DataManager drops its bound handlers here, so Init has to run again before its changes
        // reach this controller.
        _dataManager.OnDestroy();
        _viewManager.OnDestroy();
    }

    public virtual void OnUpdate(float dt)
    {
        if (start)
        {
            // Views update before the state does, so a transition made by a state's update is seen
            // by the views in a later call.
            _viewManager.OnUpdate(dt);
            _fsmSystem?.Update(dt);
        }
    }

    public virtual void OnFixedUpdate(float dt)
    {
        if (start)
        {
            _viewManager.OnFixedUpdate(dt);
        }
    }

    public virtual void OnLateUpdate(float dt)
    {
        if (start)
        {
            _viewManager.OnLateUpdate(dt);
        }
    }

    public virtual void OnEnterGameCallback(bool success) => OnEnterGame?.Invoke(success);

    public virtual void GameOver() => OnGameOver?.Invoke();

    public virtual void GameExit()
    {
        // Listeners run while the match still counts as started and its data as loaded. Afterwards
        // the machine calls DoStateDestroy on its registered states, without DoStateExit for the
        // current one. The managers are left to Destroy.
        OnGameExit();
        start = false;
        dataInit = false;
        _fsmSystem?.Destroy();
    }
}
