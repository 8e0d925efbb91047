using cfg;
using SceneToolkit;
using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Engine.Sound;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Patch;

namespace Tovan.Vantorra.Entry;

/// <summary>Turns the started modules into a running game: it loads the tables, warms up the shaders and hands over to the log-in.</summary>
[ModuleOrder(1)]
public sealed class Entry(EPlayMode playMode) : IModule, IEntry
{
    private const string GlobalPrefabLocation = "Assets/Vantorra/BundleResources/Common/Global/Global.prefab";
    private const string ShaderVariants = "Assets/Vantorra/Art/Materials/ShaderVariants/VantorraShaderVariants.shadervariants";
    private const int WarmUpBatch = 5;
    private const double PauseAfterWarmUpSeconds = 0.1;

    private static readonly GameTask<TvException?> s_success = GameTask.FromResult<TvException?>(null);

    private IAssetsManager _assets = null!;
    private IDeviceInfoManager _device = null!;
    private IGameplayConfig _config = null!;
    private ISdk? _sdk;
    private int _totalCount;
    private int _finishedCount;

    /// <summary>The game was shut or given up. A step under way may still end, but nobody enters.</summary>
    private bool _isOver;

    /// <summary>The content is up to date by now, so the game plays with what is here.</summary>
    public EPlayMode PlayMode { get; } = playMode;

    public string GetModuleName() => EntryConst.ModuleName;

    public void OnRegister(ICore core) => core.RegisterInterface<IEntry, Entry>(this);

    public GameTask<TvException?> Initialize(ICore core) => s_success;

    public void AfterInitialize(ICore core)
    {
        _assets = core.GetModule<IAssetsManager>()!;
        _device = core.GetModule<IDeviceInfoManager>()!;
        _config = core.GetModule<IGameplayConfig>()!;
        _sdk = core.GetModule<ISdk>();
    }

    /// <summary>The modules that come later start while the game is already being entered.</summary>
    public GameTask<TvException?> Start(ICore core)
    {
        EnterGame();
        return s_success;
    }

    public void AfterStart(ICore core)
    {
    }

    public void Shut(ICore core)
    {
        _isOver = true;
        Kernel.Event.RemoveListener(CoreEvent.UserTryInitializePackage, App.Restart);
    }

    public void EnterGame() => TryEnter().Forget();

    public bool IsDebugMode() => AppConfig.IsDebug;

    /// <summary>Half a game cannot be played. The loading window says so, and its button starts the program anew, without the update if there is one.</summary>
    internal static void GiveUp(Exception reason)
    {
        Log.Exception(reason);
        if (reason is DataFormatError damage)
        {
            Assets.NoteDamaged(damage.Message);
        }

        if (Kernel.Inst.GetModule<IEntry>() is Entry entry)
        {
            if (entry._isOver)
            {
                return;
            }

            // The log-in would close the window together with its message.
            entry._isOver = true;
        }

        bool hadUpdate = Assets.DefaultPackage.Updater?.SetAside() == true;
        Kernel.Event.AddListener(CoreEvent.UserTryInitializePackage, App.Restart);
        Kernel.Event.Invoke(hadUpdate ? CoreEvent.PackageUpdateSetAside : CoreEvent.PackageInitializeFailed);
    }

    private static void UpdateTotalProgress(float value) => Kernel.Event.Invoke(CoreEvent.STATIC_LOADING_PROGRESSING, value);

    private static void UpdateCurrentAssetName(string text) => Kernel.Event.Invoke(CoreEvent.STATIC_LOADING_MESSGE, text);

    private async GameTask TryEnter()
    {
        try
        {
            await Enter();
        }
        catch (Exception error) when (!_isOver)
        {
            GiveUp(error);
        }
    }

    private async GameTask Enter()
    {
        Sounds.Prepare("event:/BGM/loginin_bgm", "event:/BGM/home_bgm");
        _assets.SetDefaultPackage(EntryConst.DefaultPackageName);
        if (!_assets.InstantiateSync(GlobalPrefabLocation))
        {
            throw new EntryException(EntryConst.ErrorInitPackageText, EntryConst.ErrorInitPackage);
        }

        // After a restart the first log viewer still stands there, and the core has switched it off.
        Global.Singleton.Transform.Find("Reporter")?.SceneObject.SetActive(true);

        // The loading window covers all that the camera could show. When the game begins anew, this is still the first one's.
        CameraSystem? camera = Global.CameraSys;
        if (camera)
        {
            camera.CullingNone();
        }

        await _config.LoadConfig();
        await _device.CheckPerformance();
        GamingPeripheralSystem.GamingPeripheralSystem.PrepareGround();
        Kernel.Event.Invoke(CoreEvent.EnterGameSucceed);
        await StartTestPerformance();
        if (_isOver)
        {
            return;
        }

        if (camera)
        {
            camera.ResetCulling();
        }

        Core.Core core = Kernel.Inst;
        core.GetModule<IGamingPeripheralSystem>()!.EnterState<GamingPeripheralSystem.LoginModule>();
        _sdk?.TrackLogin();
        IUIManager panels = core.UI!;
        if (IsDebugMode())
        {
            panels.OpenPanel(PanelName.DebugPanel);
        }

        panels.OpenPanel(PanelName.DebugInfoPanel);
        panels.OpenPanel(PanelName.TipPanel);
    }

    private GameTask StartTestPerformance() => TestPerformance();

    /// <summary>Builds the shaders a few at a time, so that the loading screen keeps moving.</summary>
    private async GameTask TestPerformance()
    {
        ShaderVariantCollection? shaders = await _assets.LoadAsync<ShaderVariantCollection>(ShaderVariants);
        TrackLoadDetail("编译着色器", 0, 1);
        UpdateCurrentAssetName(BaseTranslater.GetTRANS("BaseLoading_ShaderWarmUp"));
        _totalCount = shaders is null ? 0 : shaders.VariantCount;
        for (int remaining = _totalCount; remaining >= 1; remaining -= WarmUpBatch)
        {
            shaders!.WarmUpProgressively(WarmUpBatch);
            _finishedCount += WarmUpBatch;
            UpdateTotalProgress(Math.Min(1, (float)_finishedCount / _totalCount));
            await GameTask.NextFrame();
        }

        TrackLoadDetail("编译着色器完成", 0, 1);
        await GameTask.Delay(PauseAfterWarmUpSeconds);
    }

    private void TrackLoadDetail(string step, int eventDuration, int result) =>
        _sdk?.TrackEvent("LoadDetail", new() { ["game_type"] = Const.GameType, ["step"] = step, ["event_duration"] = eventDuration, ["result"] = result });
}
