using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.PerformanceMoniter;

namespace Tovan.Vantorra.Services.Tests.Performance;

/// <summary>Much is asked for at once, and all of it arrives: in order, to the right caller, within the frame's time.</summary>
public sealed class LoaderTests : FreshWorld
{
    private const long WholeSecond = TimeSpan.TicksPerSecond;

    private readonly ContentFolder _content = new(("Box.xml", "<template name=\"Box\" />"), ("Tree.xml", "<template name=\"Tree\" />"));
    private readonly PerformanceManager _loader = new();
    private readonly List<string> _arrived = [];

    public LoaderTests()
    {
        AssetsManager assets = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(_loader);
        assets.SetDefaultPackage("DefaultPackage");
        Kernel.Inst.RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(() => Kernel.Inst.IsRunning));
    }

    public override void Dispose()
    {
        base.Dispose();
        _content.Dispose();
    }

    [Theory]
    [InlineData(60, 10, 3.333)]     // half of what is left
    [InlineData(30, 0, 16.667)]
    [InlineData(20, 0, 16.667)]     // slow targets count as 30
    [InlineData(-1, 0, 16.667)]
    [InlineData(60, 40, 1.042)]     // an overlong frame still gives a little
    [InlineData(144, 40, 0.434)]
    public void A_frame_gives_half_of_its_rest(int frameRate, double spentMs, double expectedMs)
    {
        long share = PerformanceManager.CalcuateRemainFrameTime((long)(spentMs * TimeSpan.TicksPerMillisecond), frameRate);
        Assert.Equal(expectedMs, (double)share / TimeSpan.TicksPerMillisecond, 3);
    }

    [Fact]
    public void Categories_then_priorities_then_the_order_of_asking()
    {
        Call("a");
        Call("b");
        Call("urgent", priority: 5);
        Load("low", category: 1);
        Load("high", category: 3);
        Load("higher in low", category: 1, priority: 2);
        RunUntil(6);
        Assert.Equal(["urgent", "a", "b", "high", "higher in low", "low"], _arrived);

        void Call(string name, uint priority = 0) => _loader.MonitorFunctionCall(() => _arrived.Add(name), priority);
        void Load(string name, uint category, uint priority = 0) => _loader.LoadWithCallback<SceneObject>("Box", _ => _arrived.Add(name), category, priority);
    }

    [Fact]
    public void Everybody_is_served_although_each_frame_is_too_long_already()
    {
        for (int i = 0; i < 300; i++)
        {
            _loader.InstantiateWithCallback("Box", copy => _arrived.Add(copy!.Name), category: (uint)(i % 3));
        }

        for (int frame = 0; frame < 500 && _arrived.Count < 300; frame++)
        {
            FrameLoop.RunFrame(0.02);
            _loader.ResLoadAndObjInstantiateUpdate(WholeSecond);
        }

        Assert.Equal(300, _arrived.Count);
    }

    [Fact]
    public void What_is_known_to_take_too_long_waits_but_not_for_ever()
    {
        _loader.RecordLoadAssetPredictTime("Tree", WholeSecond);
        _loader.LoadAssetMaxDelayMs = 60;
        double start = Clock.RealTime;
        _loader.LoadWithCallback<SceneObject>("Tree", _ => _arrived.Add("Tree"));
        _loader.LoadWithCallback<SceneObject>("Box", _ => _arrived.Add("Box"), category: 1);
        RunUntil(2);
        Assert.Equal(["Box", "Tree"], _arrived);
        Assert.InRange(Clock.RealTime - start, 0.06, 0.15);
        Assert.Equal(0, _loader.GetLoadAssetPredictTime<SceneObject>("Tree"));
    }

    [Fact]
    public void A_request_from_a_callback_is_served_and_a_failing_callback_holds_up_nobody()
    {
        using LogLines log = new();
        _loader.LoadWithCallback<SceneObject>("Box", _ =>
        {
            _loader.LoadWithCallback<SceneObject>("Tree", tree => _arrived.Add(tree!.Name));
            throw new InvalidOperationException("mine");
        });
        _loader.LoadWithCallback<SceneObject>("Box", box => _arrived.Add(box!.Name));
        _loader.InstantiateWithCallback("nowhere", copy => _arrived.Add(copy is null ? "none" : "some"));
        RunUntil(3);
        Assert.Equal(["Box", "Tree", "none"], _arrived.Order());
        Assert.Contains(log.Errors, static line => line.Contains("mine"));
    }

    [Fact]
    public void A_cancelled_load_tells_its_caller_and_its_handle_never_touches_the_next_one()
    {
        ILoadAssetOperation first = _loader.LoadWithCallback<SceneObject>("Box", box => _arrived.Add(box is null ? "nothing" : "box"));
        first.Cancel();
        _loader.LoadWithCallback<SceneObject>("Tree", tree => _arrived.Add(tree!.Name));
        RunUntil(2);
        Assert.Equal(["nothing", "Tree"], _arrived);

        // The pooled object behind the first handle serves this one now.
        _loader.LoadWithCallback<SceneObject>("Box", box => _arrived.Add(box!.Name));
        _loader.LoadWithCallback<SceneObject>("Tree", tree => _arrived.Add(tree!.Name));
        first.Cancel();
        first.Release();
        Assert.Equal((true, 0, null), (first.IsLoadedOrCanceled, first.RefCount, first.Asset));
        RunUntil(4);
        Assert.Equal(["Box", "Tree"], _arrived[2..]);
    }

    [Fact]
    public void Released_before_its_turn_an_instantiation_is_forgotten_and_the_others_come_once()
    {
        IInstantiateOperation early = _loader.InstantiateWithCallback("Box", _ => _arrived.Add("early"), isAutoReleased: false);
        early.Release();
        _loader.InstantiateWithCallback("Tree", copy => _arrived.Add(copy!.Name));
        RunUntil(1);
        FrameLoop.RunUntil(static () => false, 10);
        Assert.Equal(["Tree(Clone)"], _arrived);
    }

    [Fact]
    public void A_pool_hands_out_what_came_back_and_keeps_no_more_than_it_may()
    {
        SceneObject template = Assets.Load<SceneObject>("Tree")!;
        int destroyed = 0;
        SetupPool();
        using (LogLines log = new())
        {
            SetupPool();
            Assert.Contains("不要重复设置对象池Tree", Assert.Single(log.Errors));
        }

        Transform place = new SceneObject("Place").Transform;
        SceneObject?[] trees = new SceneObject?[2];
        _loader.InstantiateWithCallback("Tree", place, false, tree => trees[0] = tree);
        _loader.InstantiateWithCallback("Tree", place, false, tree => trees[1] = tree);
        Assert.True(FrameLoop.RunUntil(() => trees[1]));
        _loader.RecordObjInstantiatePredictTime("Tree", 7);
        Assert.Equal(7, _loader.GetObjInstantiatePredictTime("Tree"));
        Assert.True(_loader.ReturnInstToPool("Tree", trees[0]!));
        Assert.True(_loader.ReturnInstToPool(template, trees[1]!));
        Assert.Equal((1, 0L, false), (destroyed, _loader.GetObjInstantiatePredictTime("Tree"), trees[0]!.ActiveInHierarchy));

        // A zone may come too late: what went with its scene must not come back from the pool.
        SceneObject gone = SceneObject.Instantiate(template);
        EngineObject.DestroyNow(gone);
        Assert.False(_loader.ReturnInstToPool("Tree", gone));

        SceneObject? again = null;
        _loader.InstantiateWithCallback("Tree", place, false, tree => again = tree);
        Assert.True(FrameLoop.RunUntil(() => again));
        Assert.Same(trees[0], again);
        Assert.True(again!.ActiveInHierarchy);

        _loader.DestroyAllPools();
        Assert.False(_loader.IsPooled("Tree"));
        Assert.False(_loader.ReturnInstToPool("Tree", again!));
        SetupPool();
        FrameLoop.RunFrame(0.02);
        Assert.False(again);

        // The new pool stands on a holder of its own, not on the one that went with the old.
        SceneObject fresh = SceneObject.Instantiate(template);
        _loader.ReturnInstToPool("Tree", fresh);
        Assert.False(fresh.ActiveInHierarchy);

        void SetupPool() => _loader.SetupPool(template, "Tree", null, null, _ => destroyed++, initialSize: 1, maxSize: 1);
    }

    [Theory]
    [InlineData("{\"LoadAssetTimetable\":{\"Tree\":5},\"PrefabInstantiateTimetable\":{}}", true, 5)]
    [InlineData("{\"LoadAssetTimetable\":null}", true, 0)]
    [InlineData("", false, 0)]
    [InlineData("half a fi", false, 0)]
    public void Predicted_times_come_from_their_file_if_it_makes_sense(string text, bool isReady, long time)
    {
        string file = Path.Combine(DataFolder.Path, "estimated_timetable.json");
        File.WriteAllText(file, text);
        PerformanceManager loader = new();
        loader.Initialize(Kernel.Inst);
        loader.AfterInitialize(Kernel.Inst);
        File.Delete(file);
        Assert.Equal((isReady, time), (loader.EstimatedTimetableReady, loader.GetLoadAssetPredictTime<SceneObject>("Tree")));
        loader.RecordObjInstantiatePredictTime("Box", 9);
        loader.SaveEstimatedTimetableToFile();
        Assert.Contains("\"PrefabInstantiateTimetable\":{\"Box\":9}", File.ReadAllText(file));
        File.Delete(file);
    }

    private void RunUntil(int count)
    {
        FrameLoop.RunUntil(() => _arrived.Count >= count);
        Assert.Equal(count, _arrived.Count);
    }
}
