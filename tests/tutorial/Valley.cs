using QaviFramework;
using Tovan.Account;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.PerformanceMoniter;
using Tovan.Translate;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Navigation;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide.Tests;

/// <summary>The valley of the lessons with its real land, cars and displays, without a window and without servers.</summary>
public abstract class Valley : FreshWorld
{
    private readonly Dictionary<string, double> _times = [];

    protected Valley()
    {
        Input.Install();
        Kernel.Event.AddListener(EventName.GUIDE_BEHAVIOR_COMPLETE, Done.Add);
        Kernel.Event.AddListener(EventName.GUIDE_BEHAVIOR_FAILED, Failed.Add);
    }

    protected LogLines Log { get; } = new();

    protected NewbieGuideManager Guide { get; } = new();

    protected Pupil Pupil { get; } = new();

    /// <summary>Rows of the guide's table that have ended well.</summary>
    protected List<int> Done { get; } = [];

    protected List<int> Failed { get; } = [];

    /// <summary>What went wrong, each only once and without its stack.</summary>
    protected string Faults => string.Join('\n', Log.Errors.Select(static line => string.Join(" | ", line.Split('\n').Take(4))).Distinct());

    /// <summary>Seconds from one picture to the next.</summary>
    protected double FrameSeconds { get; set; } = 0.02;

    protected static TutorialGameManager Level => TutorialGameManager.Singleton;

    public override void Dispose()
    {
        base.Dispose();
        Log.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Open()
    {
        SceneObject.Instantiate(Assets.Load<SceneObject>("global/Global")!);
        AssetsManager assets = new();
        assets.SetDefaultPackage("DefaultPackage");
        GameplayConfig tables = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(new AccountManager()).RegisterModule(tables).RegisterModule(new TranslateManager())
            .RegisterModule(new PerformanceManager()).RegisterModule(new WorldStreamer.WorldStreamer()).RegisterModule(new NavigationManager())
            .RegisterModule(new QaviManager(Entry.Main.GetAllQaviBinds())).RegisterModule(Guide);
        Kernel.Inst.RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(static () => Kernel.Inst.IsRunning && PanelMgr.Inst.Enabled, 2000));
        GameTask loaded = tables.LoadConfig();
        Assert.True(FrameLoop.RunUntil(() => loaded.IsDone, 2000));
    }

    /// <summary>Game seconds, with a beginner at the keyboard.</summary>
    protected void Play(double seconds)
    {
        for (double time = 0; time < seconds; time += FrameSeconds)
        {
            Frame();
        }
    }

    /// <returns>Game seconds until it held.</returns>
    protected double PlayUntil(Func<bool> holds, double patience, string what)
    {
        double time = 0;
        for (; !holds(); time += FrameSeconds)
        {
            if (time > patience)
            {
                Assert.Fail($"Waited in vain for {what}. Done: {string.Join(' ', Done)}. Failed: {string.Join(' ', Failed)}. Pressed last: {Pupil.LastPressed}.\n{Faults}");
            }

            Frame();
        }

        return time;
    }

    private void Frame()
    {
        Pupil.Step();
        BackgroundWork.Wait();
        FrameLoop.RunFrame(FrameSeconds);
    }
}
