using System.Numerics;
using Tovan.AssetModule;
using Tovan.Core.Pool;
using Tovan.Engine;

namespace Tovan.Vantorra.Config.Tests;

public sealed class AsyncOperationTests : FreshWorld
{
    private readonly ContentFolder _content = new(("Box.xml", "<template name=\"Box\" />"));
    private readonly AssetsManager _assets = new();

    public AsyncOperationTests() => _assets.SetDefaultPackage("DefaultPackage");

    public override void Dispose()
    {
        base.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void A_copy_waits_for_its_template()
    {
        LoadAssetOperation load = Load("Box");
        InstantiateOperation copy = Copy(load);
        copy.SetStart(0);
        copy.OnUpdate();
        Assert.Equal(EAsyncOperationStatus.Processing, copy.Status);
        Finish(load);
        copy.OnUpdate();
        Assert.Equal("Box(Clone)", copy.Result!.Name);
        Assert.Equal("Instantiate Box", copy.ToString());
        copy.Release();
        Assert.False(copy.IsReleased);
    }

    [Fact]
    public void Without_the_asset_load_and_copy_fail_with_a_reason()
    {
        LoadAssetOperation load = Load("no");
        InstantiateOperation copy = Copy(load);
        Finish(load);
        copy.SetStart(0);
        Assert.Equal((EAsyncOperationStatus.Failed, EAsyncOperationStatus.Failed), (load.Status, copy.Status));
        Assert.Contains("no", copy.Error);
        Assert.Equal("Instantiate Unknown", copy.ToString());
    }

    [Fact]
    public void A_cancelled_load_never_reaches_the_next_user_of_its_object()
    {
        LoadAssetOperation load = Load("Box");
        load.OnUpdate();
        load.Cancel();
        Assert.True(load.IsReleased);
        LoadAssetOperation next = FastGenericPool<LoadAssetOperation>.Get();
        Assert.Same(load, next);
        next.Init(0, 0, _assets, "other", typeof(SceneObject), null);
        FrameLoop.RunFrame(0.02);
        FrameLoop.RunFrame(0.02);
        Assert.Equal((EAsyncOperationStatus.None, null), (next.Status, next.Asset));
    }

    [Fact]
    public void A_cancelled_load_that_somebody_holds_stays_failed_when_its_asset_arrives()
    {
        LoadAssetOperation load = Load("Box");
        load.IncRef();
        load.OnUpdate();
        load.Cancel();
        FrameLoop.RunUntil(() => load.Asset is not null);
        Assert.Equal((EAsyncOperationStatus.Failed, "user abort", 1), (load.Status, load.Error, load.RefCount));
        load.Release();
        Assert.True(load.IsReleased);
    }

    [Fact]
    public void Higher_priorities_go_first_and_a_change_tells_which_queue_to_sort()
    {
        LoadAssetOperation low = Load("Box", priority: 5);
        LoadAssetOperation high = Load("Box", priority: 10);
        List<LoadAssetOperation> queue = [low, high];
        queue.Sort();
        Assert.Equal([high, low], queue);

        List<uint> told = [];
        low.PriorityChanged += told.Add;
        low.SetPriority(5);
        low.SetPriority(6);
        low.SetAbort();
        low.SetPriority(7);
        Assert.Equal([3u], told);
    }

    [Fact]
    public void Who_asks_after_the_end_is_told_at_once_and_only_once()
    {
        MonitoredCallback call = new();
        call.Init(0, isAutoReleased: false);
        call.SetStart(0);
        call.OnUpdate();
        int told = 0;
        call.Completed += _ => told++;
        call.SetFinish();
        Assert.Equal(1, told);
        Assert.True(call.Task.IsDone);
        call.Release();
        Assert.True(call.IsReleased);
    }

    private static InstantiateOperation Copy(LoadAssetOperation load)
    {
        InstantiateOperation copy = new();
        copy.Init(0, 0, false, Vector3.Zero, Quaternion.Identity, null, false, load, null, load.Location, null, isAutoReleased: true);
        return copy;
    }

    private static void Finish(LoadAssetOperation load)
    {
        load.OnUpdate();
        FrameLoop.RunUntil(() => load.IsDone);
        load.SetFinish();
    }

    private LoadAssetOperation Load(string location, uint priority = 0)
    {
        LoadAssetOperation load = new();
        load.Init(3, priority, _assets, location, typeof(SceneObject), null);
        return load;
    }
}
