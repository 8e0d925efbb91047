using System.Reflection;
using SceneToolkit;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>From the registration of the modules to the log-in, with the content of the real game.</summary>
public sealed class EntryTests : FreshWorld
{
    [Fact]
    public void All_modules_start_in_their_order_and_the_game_comes_to_its_log_in()
    {
        List<string> heard = [];
        Kernel.Event.AddListener(CoreEvent.EnterGameSucceed, () => heard.Add("entered"));
        Kernel.Event.AddListener(CoreEvent.STATIC_LOADING_MESSGE, (string _) => heard.Add("shaders"));
        Kernel.Event.AddListener(CoreEvent.STATIC_LOADING_CLOSE_PANEL, () => heard.Add("log-in"));
        using LogLines log = new();
        new SceneObject("Entry").AddComponent<Main>();
        Assert.True(FrameLoop.RunUntil(() => heard.Contains("log-in"), frameLimit: 500), string.Join('\n', log.All));
        Assert.Equal(["entered", "shaders", "log-in"], heard);
        Assert.Empty(log.Errors);

        // The registry is the core's own affair, but the order of the run is what modules rely on.
        IModuleManager modules = (IModuleManager)typeof(Core.Core).GetField("_moduleManager", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(Kernel.Inst)!;
        Assert.Equal(
            [
                "AssetsManager", "Tovan.Vantorra.Entry", "Tovan.Vantorra.NewbieGuide", "Tovan.Vantorra.Navigation", "InteractiveEnvironment", "Tovan.Vantorra.GamePlay",
                "GamingPeripheralSystem", "WorldStreamer", "VoiceManager", "Tovan.Vantorra.Network", "PerformanceMoniter", "DeviceInfo", "AudioManager", "UIManager",
                "TranslateModuleName", "Config", "AccountModuleName", "SdkModuleName", "SettingsModuleName", "FoliageRenderSystem", "HiZCullManager",
            ],
            modules.ModuleList.Select(static module => module.GetModuleName()));
    }

    [Fact]
    public void A_full_disk_keeps_nobody_from_the_log_in()
    {
        // Folders in their place keep the files from being written.
        DirectoryInfo[] blockades = [.. new[] { "lang.txt", "preferences.json", "guest.txt", "device.txt" }.Select(static file => Directory.CreateDirectory(Path.Combine(DataFolder.Path, file + ".new")))];
        try
        {
            bool isThere = false;
            using LogLines log = new();
            Kernel.Event.AddListener(CoreEvent.STATIC_LOADING_CLOSE_PANEL, () => isThere = true);
            new SceneObject("Entry").AddComponent<Main>();
            Assert.True(FrameLoop.RunUntil(() => isThere, frameLimit: 500), string.Join('\n', log.All));
        }
        finally
        {
            Array.ForEach(blockades, static blockade => blockade.Delete());
        }
    }

    [Fact]
    public void The_game_can_begin_anew_within_the_program()
    {
        int logIns = 0;
        List<int> layersWhileLoading = [];
        bool isAllShut = false;
        ShutWatcher module = new();
        using LogLines log = new();
        Kernel.Inst.RegisterModule(module);
        Begin();
        Assert.True(FrameLoop.RunUntil(() => logIns == 1 && Kernel.Inst.IsRunning, frameLimit: 500));

        Kernel.Restarting += OnRestarting;
        Clock.TimeScale = 0;
        SDKUtils.CommonRestart();
        Scenes.SceneLoaded += (scene, _) =>
        {
            // The update that begins here has tests of its own.
            Assert.Equal(SceneName.ScenePatch, scene.Name);
            EngineObject.DestroyNow(scene.Roots[0]);
            Clock.TimeScale = 1;
            Begin();
        };
        Assert.True(FrameLoop.RunUntil(() => logIns == 2 && Kernel.Inst.IsRunning, frameLimit: 500), string.Join('\n', log.All));
        Kernel.Restarting -= OnRestarting;
        Assert.True(isAllShut);
        Assert.Equal([0, 0], layersWhileLoading);
        Assert.Empty(log.Errors);
        string[] survivors = [.. Scenes.Survivors.Roots.Select(static root => root.Name)];
        Assert.Equal(survivors.Distinct(), survivors);

        void Begin()
        {
            Kernel.Event.AddListener(CoreEvent.EnterGameSucceed, () => layersWhileLoading.Add(Global.CameraSys!.mainCamera.LayerMask));
            Kernel.Event.AddListener(CoreEvent.STATIC_LOADING_CLOSE_PANEL, () => logIns++);
            new SceneObject("Entry").AddComponent<Main>();
        }

        void OnRestarting() => isAllShut = module.IsShut && Kernel.Inst.GetModule<ShutWatcher>() is null && Kernel.Inst.Assets is null;
    }

    [Fact]
    public void Content_that_cannot_be_read_is_told_to_the_player()
    {
        bool isTold = false;
        Kernel.Event.AddListener(CoreEvent.PackageInitializeFailed, () => isTold = true);
        string game = Assets.ContentFolder!;
        string empty = Directory.CreateTempSubdirectory("content").FullName;
        try
        {
            Assets.UseFolder(empty);
            new SceneObject("Entry").AddComponent<Main>();
            Assert.True(FrameLoop.RunUntil(() => isTold, frameLimit: 500));
        }
        finally
        {
            Assets.UseFolder(game);
            Directory.Delete(empty);
        }
    }

    [Fact]
    public void Modules_that_cannot_start_are_told_to_the_player()
    {
        bool isTold = false;
        Kernel.Event.AddListener(CoreEvent.PackageInitializeFailed, () => isTold = true);
        Kernel.Inst.RegisterModule(new Tovan.AssetModule.AssetsManager());
        new SceneObject("Entry").AddComponent<Main>();
        Assert.True(FrameLoop.RunUntil(() => isTold, frameLimit: 50));
    }

    [Fact]
    public void Nobody_enters_a_game_of_which_a_later_module_failed()
    {
        List<string> heard = [];
        Kernel.Event.AddListener(CoreEvent.PackageInitializeFailed, () => heard.Add("told"));
        Kernel.Event.AddListener(CoreEvent.STATIC_LOADING_CLOSE_PANEL, () => heard.Add("log-in"));
        Kernel.Inst.RegisterModule(new Failing());
        new SceneObject("Entry").AddComponent<Main>();
        FrameLoop.RunUntil(() => heard.Contains("log-in"), frameLimit: 50);
        Assert.Equal(["told"], heard);
    }

    private sealed class Failing : BaseModule
    {
        public override string GetModuleName() => nameof(Failing);

        public override void OnRegister(ICore core) => core.RegisterInterface<Failing, Failing>(this);

        public override GameTask<TvException?> Start(ICore core) => GameTask.FromResult<TvException?>(new TvException("no", 7));
    }

    private sealed class ShutWatcher : BaseModule
    {
        public bool IsShut { get; private set; }

        public override string GetModuleName() => nameof(ShutWatcher);

        public override void OnRegister(ICore core) => core.RegisterInterface<ShutWatcher, ShutWatcher>(this);

        public override void Shut(ICore core) => IsShut = true;
    }
}
