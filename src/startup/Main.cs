/*
 * Builds the game's modules, registers them with the core in list order and then awaits the core's
 * run. The list holds factories, so a constructor that throws does so inside the try block of Run
 * and not while the class is being initialised. GetAllQaviBinds gathers the screens that
 * QaviManager receives when its turn comes.
 */
using QaviBind;
using QaviFramework;
using Tovan.Account;
using Tovan.AssetModule;
using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.PerformanceMoniter;
using Tovan.Translate;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.DeviceInfo;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.Network;
using Tovan.Vantorra.Sdk;
using Tovan.Vantorra.Settings;
using Tovan.Voice;

namespace Tovan.Vantorra.Entry;

/// <summary>Registers the modules of the game and starts them. From then on the entry module leads.</summary>
public sealed class Main : Component
{
    /// <summary>Each is made only when those before it are registered. The order decides in which order they run.</summary>
    private static readonly Func<IModule>[] s_modules =
    [
        static () => new AssetsManager(),
        static () => new Entry(EPlayMode.Offline),
        static () => new ModuleSettings(),
        static () => new ModuleSdk(),
        static () => new AccountManager(),
        static () => new GameplayConfig(),
        static () => new TranslateManager(),
        static () => new QaviManager(GetAllQaviBinds()),
        static () => new AudioManager.AudioManager(),
        static () => new DeviceInfoManager(),
        static () => new PerformanceManager(),
        static () => new LogicNetwork(),
        static () => new VoiceManager(),
        static () => new WorldStreamer.WorldStreamer(),
        static () => new GamingPeripheralSystem.GamingPeripheralSystem(),
        static () => new LogicGamePlay(),
        static () => new LogicInteractiveEnvironment(),
        static () => new Navigation.NavigationManager(),
        static () => new NewbieGuide.NewbieGuideManager(),
        static () => new FoliageRenderSystem.FoliageRenderSystem(),
        static () => new HizCulling.HiZCullManagerV2(),
    ];

    /// <summary>All screens of the game, by the modules that they belong to.</summary>
    public static List<UIBindVo> GetAllQaviBinds() =>
    [
        .. GamingPeripheralSystem.QaviCodeGenerated.UIBindProvider.Get(),
        .. Debug.QaviCodeGenerated.UIBindProvider.Get(),
        .. GamePlay.QaviCodeGenerated.UIBindProvider.Get(),
        .. Tutorial.QaviCodeGenerated.UIBindProvider.Get(),
    ];

    /// <summary>
    /// The task is not awaited, so the component's start returns while Run goes on, and Run has to
    /// catch its failures itself.
    /// </summary>
    protected override void OnStarted() => Run().Forget();

    private static async GameTask Run()
    {
        Core.Core core = Kernel.Inst;
        Kernel.Log.SetLogLevel(ELogLevel.Error);
        try
        {
            foreach (Func<IModule> make in s_modules)
            {
                core.RegisterModule(make());
            }

            // Reached only when the loop has registered the whole list; if making or registering
            // one module throws, the core is not run at all.
            await core.RunAsync();
        }
        catch (Exception error)
        {
            // GiveUp logs the error and raises the event for the loading window. If it finds the
            // Entry module, it also marks it as over, so that an entry still under way stops
            // before the log-in.
            Entry.GiveUp(error);
        }
    }
}
