using Tovan.Engine;
using Tovan.StateSync;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One match: its connection, its data, its views and its states, from the first byte to the exit.</summary>
public abstract partial class GameBaseController : NetworkGameController
{
    private const string ScenesFolder = "Assets/Vantorra/BundleResources/Scenes/";

    private bool _hasExited;

    public new DataManager DataManager { get; protected set; } = null!;

    public new ViewManager ViewManager { get; protected set; } = null!;

    public GameLogicConnection Connection { get; private set; } = null!;

    public PlayManager PlayManager { get; protected set; } = null!;

    public override void Init()
    {
        (DataManager, ViewManager, PlayManager) = MakeManagers();
        PlayManager.Init(this);
        PlayManager.StartGame();
        Connection = new GameLogicConnection();
        _dataManager = DataManager;
        _viewManager = ViewManager;
        _dataManager.SetSelfUid(_selfUid);
        _viewManager.SetSelfUid(_selfUid);
        Connection.Setup();
        base.Init();
    }

    public override void Start()
    {
        base.Start();
        Connection.SetGid(_rid);
        Connection.SetUid(_selfUid);
        Connect();
    }

    /// <summary>To the match's server, also once more.</summary>
    public void Connect() => Connection.Connect(_ip, _port);

    public override void InitStates()
    {
        _fsmSystem = new FSMSystem();
        _stateToName = new Dictionary<int, string>
        {
            [(int)GameState.Loading] = GameStateName.StateLoading,
            [(int)GameState.Waiting] = GameStateName.StateWaiting,
            [(int)GameState.Running] = GameStateName.StateRunning,
            [(int)GameState.Final] = GameStateName.StateFinal,
            [(int)GameState.Over] = GameStateName.StateOver,
        };
        foreach ((string name, BaseState state) in MakeStates())
        {
            state.Init(this);
            _fsmSystem.RegisterState(name, state);
        }
    }

    /// <summary>The scene of a mode's world.</summary>
    public virtual string GetSceneNameByMapId(GameMode gameMode) => ScenesFolder + gameMode.ToMapId() switch
    {
        LogicDefines.Enums.MapId.Test_3x3 => "10x10_POI01",
        LogicDefines.Enums.MapId.Desert_10x10_Test => "Desert",
        LogicDefines.Enums.MapId.FreeRoam_Formal => "FreeRoam_city",
        _ => "10x10",
    };

    public override void OnGameStateChange(int lastState, int newState, long stateEndTimestamp)
    {
        base.OnGameStateChange(lastState, newState, stateEndTimestamp);
        PlayManager.OnGameStateChange((GameState)newState);
        Kernel.Event.Invoke(EventName.ON_GAME_STATE_CHANGE, lastState, newState, stateEndTimestamp);
        Kernel.Event.Invoke(new GameStateChangeEvent((GameState)lastState, (GameState)newState, stateEndTimestamp));
    }

    /// <summary>What arrives in a frame changes the models after the views ran; they see it in the next one.</summary>
    public override void OnUpdate(float dt)
    {
        if (_hasExited)
        {
            return;
        }

        base.OnUpdate(dt);
        PlayManager.OnUpdate(dt);
        Connection.Update(dt);
    }

    public override void GameOver()
    {
        PlayManager.OnGameOver();
        base.GameOver();
    }

    /// <summary>Ends the match for this client. Free roam does so before it shows its result, and the way to the hall once more.</summary>
    public override void GameExit()
    {
        if (_hasExited)
        {
            return;
        }

        _hasExited = true;
        Guard.Run(PlayManager.OnGameExit);
        OnStartLoadGameScene = null;
        OnLoadSceneAsyncWithCallback = null;
        OnLoadingGameScene = null;
        OnGameSceneLoaded = null;
        OnGameOver = null;
        base.GameExit();
        Destroy();
        PlayManager.Dispose();
    }

    public override void Destroy()
    {
        base.Destroy();
        Connection.ActionService.OnEnterGame = null;
        Connection.CloseConnect();
        Connection.Destroy();
    }

    /// <summary>The mode's own data, views and play.</summary>
    protected abstract (DataManager Data, ViewManager Views, PlayManager Play) MakeManagers();

    protected abstract IEnumerable<(string Name, BaseState State)> MakeStates();

    protected virtual void OnUpdateGameInfo(Game? gameInfoPb, bool isFull)
    {
        if (gameInfoPb is null || (!dataInit && !isFull))
        {
            return;
        }

        DataManager.IsFull = isFull;
        DataManager.UpdateGameInfo(gameInfoPb);
        if (isFull && !dataInit)
        {
            OnDataInited();
            LoadWorld((int)DataManager.GameMode);
        }
    }

    private void LoadWorld(int gameMode)
    {
        OnStartLoadGameScene?.Invoke(gameMode);
        PlayManager.MapId = GetSceneNameByMapId((GameMode)gameMode);
        OnLoadSceneAsyncWithCallback?.Invoke(PlayManager.MapId, SceneLoadMode.Single, _ => EnterWorld(gameMode).Forget());
    }

    /// <summary>A world that cannot be made counts like a match that lets nobody in: the player gets back to the hall.</summary>
    private async GameTask EnterWorld(int gameMode)
    {
        try
        {
            await PrepareWorld(gameMode);
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Log.Exception(error);
            OnEnterGameCallback(false);
        }
    }

    /// <summary>The scene is there. Whoever leaves meanwhile must not find himself in it again, so each wait asks.</summary>
    private async GameTask PrepareWorld(int gameMode)
    {
        if (_hasExited)
        {
            return;
        }

        CancellationToken exit = PlayManager.ExitToken;
        if (OnLoadingGameScene is { } prepare)
        {
            await prepare(gameMode);
            exit.ThrowIfCancellationRequested();
        }

        await PlayManager.LoadViewDependency();
        exit.ThrowIfCancellationRequested();
        ViewManager.SetCanSyncView(true);
        DataManager.OnAfterSyncView();
        PlayManager.OnGameInitialized();
        OnGameSceneLoaded?.Invoke(gameMode);
    }
}
