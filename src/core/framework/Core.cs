using Tovan.Core.Single;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>The one application core: modules by interface and their life, and the ways to the event bus, the log, the local store and the dispatcher.</summary>
public class Core : Singleton<Core>, ICore
{
    private static IEventManager? s_eventManager;
    private static ILocalSave? s_localSave;
    private static ITimeMachine? s_timeMachine;

    // They outlive a close, and hand time to whichever dispatcher is the current one.
    private static AlphaTimeEngine? s_alphaEngine;
    private static OmegaTimeEngine? s_omegaEngine;

    private readonly ModuleManager _moduleManager = new();
    private bool _isRunning;
    private bool _isDevelopMode;
    private SceneObject? _rootGameObject;
    private ApplicationEvent? _applicationEvent;
    private Action<string, TvException>? _modulesInitExceptionAction;
    private Action<string, TvException>? _modulesStartExceptionAction;
    private IUIManager? _uiModule;
    private IAssetsManager? _assetsManager;
    private IAccount? _accountModule;
    private GameTask? _run;
    private int _closeCount;

    protected Core()
    {
    }

    /// <summary>The game begins anew within the same program, and all modules are shut already. Whoever keeps something outside them, such as a manager of the interface, lets go of it here.</summary>
    public static event Action? Restarting;

    public static IEventManager Event => s_eventManager ??= new EventManager();

    public static Logger Log => Logger.Instance;

    public static ILocalSave LocalSave => s_localSave ??= new LocalSave();

    public static ITimeMachine TimeMachine
    {
        get
        {
            if (s_timeMachine is null)
            {
                s_timeMachine = new TimeMachine();
                GiveTimeTo(s_timeMachine);
            }

            return s_timeMachine;
        }
    }

    public bool IsRunning => _isRunning;

    public bool IsDevelopMode => _isDevelopMode;

    /// <summary>None before the first run.</summary>
    public SceneObject? RootGameObject => _rootGameObject;

    public IUIManager? UI => _uiModule ??= GetModule<IUIManager>();

    public IAssetsManager? Assets => _assetsManager ??= GetModule<IAssetsManager>();

    public IAccount? Account => _accountModule ??= GetModule<IAccount>();

    /// <summary>Drops the event bus and the dispatcher with all that is registered there.</summary>
    public static void Clear()
    {
        s_eventManager = null;
        s_timeMachine = null;
        GiveTimeTo(null);
    }

    public ICore RegisterModule(IModule module)
    {
        _moduleManager.Register(this, module);
        return this;
    }

    public ICore RegisterInterface<T1, T2>(T2 module) where T1 : class where T2 : IModule, T1
    {
        _moduleManager.RegisterInterface<T1, T2>(module);
        return this;
    }

    public T? GetModule<T>() where T : class => _moduleManager.Get<T>();

    public ICore OnModulesInitException(Action<string, TvException> callback)
    {
        _modulesInitExceptionAction += callback;
        return this;
    }

    public ICore OnModulesStartException(Action<string, TvException> callback)
    {
        _modulesStartExceptionAction += callback;
        return this;
    }

    /// <summary>A second call while a run is under way joins that run.</summary>
    public GameTask RunAsync()
    {
        if (_isRunning)
        {
            return GameTask.Completed;
        }

        if (_run is null || _run.IsDone)
        {
            _run = RunModules();
        }

        return _run;
    }

    public void Close()
    {
        if (_applicationEvent is { } notices)
        {
            notices.OnAppPause -= HandlePause;
            notices.OnAppFocus -= HandleFocus;
            notices.OnAppQuit -= HandleQuit;
        }

        Scenes.SceneLoaded -= HandleSceneLoaded;
        List<IModule> modules = _moduleManager.ModuleList;
        for (int i = modules.Count - 1; i >= 0; i--)
        {
            // Each on its own: one that fails must not keep connections and files of the others open.
            Guard.Run(modules[i], module => module.Shut(this));
            (modules[i] as BaseModule)?.EndLife();
        }

        _moduleManager.ClearModuleList();

        // A quit comes through here as well, and nobody saves after it.
        s_localSave?.Save();
        s_localSave = null;
        _assetsManager = null;
        _uiModule = null;
        _accountModule = null;
        Clear();
        _isRunning = false;
        _run = null;
        _closeCount++;
    }

    /// <summary>Closes, and takes along what lives outside the modules.</summary>
    public void CloseForRestart()
    {
        Close();
        Guard.Tell(Restarting, static listener => listener());
    }

    private static void GiveTimeTo(ITimeMachine? machine)
    {
        if (s_alphaEngine)
        {
            s_alphaEngine.SetTimeMachine(machine);
        }

        if (s_omegaEngine)
        {
            s_omegaEngine.SetTimeMachine(machine);
        }
    }

    /// <summary>A close, even by one of the modules, ends the run: what was registered is gone then.</summary>
    private async GameTask RunModules()
    {
        int closeCount = _closeCount;
        _isDevelopMode = false;
        Device.KeepsScreenOn = true;
        BuildRoot();
        if (SceneObject.Find("Reporter") is { } reporter)
        {
            reporter.SetActive(_isDevelopMode);
        }

        _moduleManager.Sort();
        IModule[] modules = [.. _moduleManager.ModuleList];
        TvException?[] errors = await GameTask.WhenAll(Array.ConvertAll(modules, module => module.Initialize(this)));
        if (closeCount != _closeCount)
        {
            return;
        }

        for (int i = 0; i < modules.Length; i++)
        {
            Report(modules[i], errors[i], _modulesInitExceptionAction, "init");
            if (closeCount != _closeCount)
            {
                return;
            }
        }

        foreach (IModule module in modules)
        {
            module.AfterInitialize(this);
            if (closeCount != _closeCount)
            {
                return;
            }
        }

        foreach (IModule module in modules)
        {
            TvException? error = await module.Start(this);
            if (closeCount == _closeCount)
            {
                Report(module, error, _modulesStartExceptionAction, "start");
            }

            if (closeCount != _closeCount)
            {
                return;
            }
        }

        foreach (IModule module in modules)
        {
            module.AfterStart(this);
            if (closeCount != _closeCount)
            {
                return;
            }
        }

        _isRunning = true;
    }

    private static void Report(IModule module, TvException? error, Action<string, TvException>? callbacks, string step)
    {
        if (error is null)
        {
            return;
        }

        if (callbacks is null)
        {
            Log.Error($"[Tovan.Core] Exception when {step} module \"{module.GetModuleName()}\"");
            throw error;
        }

        callbacks(module.GetModuleName(), error);
    }

    private void BuildRoot()
    {
        _rootGameObject = SceneObject.Find(FrameworkConst.FrameworkRootGameObject) ?? new SceneObject(FrameworkConst.FrameworkRootGameObject);
        _rootGameObject.Transform.Position = new(-9999, -9999, -9999);
        EngineObject.KeepAcrossScenes(_rootGameObject);

        // An earlier run has left its set here; two of them would tell everything twice.
        EngineObject.DestroyNow(s_alphaEngine);
        EngineObject.DestroyNow(s_omegaEngine);
        EngineObject.DestroyNow(_applicationEvent);
        s_alphaEngine = _rootGameObject.AddComponent<AlphaTimeEngine>();
        s_omegaEngine = _rootGameObject.AddComponent<OmegaTimeEngine>();
        GiveTimeTo(TimeMachine);

        _applicationEvent = _rootGameObject.AddComponent<ApplicationEvent>();
        _applicationEvent.OnAppQuit += HandleQuit;
        _applicationEvent.OnAppFocus += HandleFocus;
        _applicationEvent.OnAppPause += HandlePause;
        Scenes.SceneLoaded -= HandleSceneLoaded;
        Scenes.SceneLoaded += HandleSceneLoaded;
    }

    private void HandleQuit()
    {
        // A listener that fails must not keep the modules open.
        Guard.Run(static () => Event.Invoke(CoreEvent.ApplicationQuit));
        Close();
    }

    private void HandleFocus(bool focus)
    {
        Event.Invoke(CoreEvent.ApplicationFocusChanged, focus);
        if (!focus)
        {
            LocalSave.Save();
        }
    }

    private void HandlePause(bool pause) => Event.Invoke(CoreEvent.ApplicationPause, pause);

    private void HandleSceneLoaded(Scene scene, SceneLoadMode mode) => Event.Invoke(CoreEvent.OnSceneLoaded, scene, mode);
}
