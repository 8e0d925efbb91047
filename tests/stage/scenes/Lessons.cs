/*
 * Starts the game's modules, enters the beginner's guide and lets a pupil play it frame by frame.
 * Open registers the modules, waits for them, the tables and the panels, and then adds a Hands
 * component whose OnFrame calls back into Step. The guide's completion event sets _row and
 * restarts the frame count in _rowFrame. Step reads both to choose between cheap drawing, a
 * picture and letting the pupil act.
 */
using QaviFramework;
using Tovan.Account;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Picture;
using Tovan.PerformanceMoniter;
using Tovan.Translate;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.FoliageRenderSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Navigation;
using Tovan.Vantorra.NewbieGuide;
using Tovan.Vantorra.NewbieGuide.Tests;

namespace Tovan.Stage.Scenes;

/// <summary>The first lessons, with a beginner at the keyboard.</summary>
/// <remarks>OUT=folder saves a picture of each step that lasts, named after its row of the table and the time. LATER=frames after its beginning (25). Between the pictures no land is drawn.</remarks>
public sealed class Lessons : StageScene
{
    /// <summary>
    /// How many frames before the picture are drawn properly. With s_later at 25 these are the ages
    /// 23, 24 and 25.
    /// </summary>
    private const int FineFrames = 3;

    private static readonly string? s_folder = Environment.GetEnvironmentVariable("OUT");

    private static readonly int s_later = int.Parse(Environment.GetEnvironmentVariable("LATER") ?? "25");

    private readonly Pupil _pupil = new();
    private int _seen = -1;
    private double _begin;
    private int _row;
    private long _rowFrame;

    public override void Build() => Open().Forget();

    private async GameTask Open()
    {
        // Read before the modules start and set again after them, so that nothing they choose at
        // the start decides the language of the pictures.
        string language = Localisation.CurrentLanguageCode;
        SceneObject.Instantiate(Assets.Load<SceneObject>("global/Global")!);
        AssetsManager assets = new();
        assets.SetDefaultPackage("DefaultPackage");
        GameplayConfig tables = new();
        NewbieGuideManager guide = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(new AccountManager()).RegisterModule(tables).RegisterModule(new TranslateManager())
            .RegisterModule(new PerformanceManager()).RegisterModule(new WorldStreamer.WorldStreamer()).RegisterModule(new NavigationManager())
            .RegisterModule(new FoliageRenderSystem()).RegisterModule(new QaviManager(Vantorra.Entry.Main.GetAllQaviBinds())).RegisterModule(guide);
        await Kernel.Inst.RunAsync();
        await tables.LoadConfig();
        await GameTask.Until(static () => PanelMgr.Inst.Enabled);
        Localisation.CurrentLanguageCode = language;
        SceneObject hands = new("Beginner");
        // Step hangs on this object's frames, so it has to survive the guide's changes of scene.
        EngineObject.KeepAcrossScenes(hands);
        hands.AddComponent<Hands>().Step = Step;
        // The event carries the row just completed, so the one now running is row + 1. Its age in
        // Step counts from this frame.
        Kernel.Event.AddListener(EventName.GUIDE_BEHAVIOR_COMPLETE, row => (_row, _rowFrame) = (row + 1, Clock.FrameNumber));
        guide.EnterNewbieGuide();
    }

    private void Step()
    {
        if (_row == 0)
        {
            return;
        }

        // Done once, on the first frame with a row. The layer mask has to be kept before the code
        // below sets it to 0, or the fine frames would have nothing to restore.
        if (_begin == 0)
        {
            (_begin, _seen) = (Clock.UnscaledTime, Camera.Main?.LayerMask ?? -1);
        }

        long age = Clock.FrameNumber - _rowFrame;
        bool isFine = age > s_later - FineFrames && age <= s_later;
        if (Camera.Main is { } eye)
        {
            (eye.RenderScale, eye.LayerMask) = isFine ? (0, _seen) : (0.05f, 0);
        }

        if (age == s_later && s_folder is not null)
        {
            Window.SavePicture(Path.Combine(s_folder, $"{_row:00}-{Clock.UnscaledTime - _begin:000}s.png"));
        }

        // He reads first what he is to do, so that it is in the picture.
        if (age > s_later)
        {
            // The pupil acts only once the picture's frame has passed, so a row completed within
            // s_later frames gets no picture.
            _pupil.Step();
        }
    }

    private sealed class Hands : Component
    {
        public Action Step { get; set; } = null!;

        protected override void OnFrame() => Step();
    }
}
