using QaviFramework;
using Tovan.Engine;

namespace Tovan.UI.Tests;

/// <summary>What the interface loads is counted, and given back when nobody uses it.</summary>
public sealed class LoadTests : FreshWorld
{
    private readonly Template _asset = Template.Make("Asset", static _ => { });
    private readonly List<int> _released = [];
    private int _loads;
    private bool _fails;

    public LoadTests()
    {
        QaviLoadHelper.ReleaseAll();
        QaviLoadDI.ReleaseAction = _released.Add;
        QaviLoadDI.LoadAssetAsyncFunc = async (_, _, _) =>
        {
            _loads++;
            await GameTask.NextFrame();
            return _fails ? throw new IOException("unreadable") : (_asset, 5);
        };
    }

    [Fact]
    public void Two_who_ask_at_once_share_one_load_and_the_last_one_gives_it_back()
    {
        GameTask<Template?>[] loads = [QaviLoadHelper.LoadAssetAsync<Template>("Car"), QaviLoadHelper.LoadAssetAsync<Template>("Car")];
        Run();
        Assert.All(loads, load => Assert.Same(_asset, load.Result));
        Assert.Equal(1, _loads);
        QaviLoadHelper.Release(_asset);
        Assert.Empty(_released);
        QaviLoadHelper.Release(_asset);
        Assert.Equal([5], _released);
    }

    [Fact]
    public void After_a_failed_load_the_asset_can_be_loaded_again()
    {
        _fails = true;
        GameTask<Template?> first = QaviLoadHelper.LoadAssetAsync<Template>("Car");
        GameTask<Template?> second = QaviLoadHelper.LoadAssetAsync<Template>("Car");
        Run();
        Assert.IsType<IOException>(first.Error);
        Assert.IsType<IOException>(second.Error);
        _fails = false;
        GameTask<Template?> third = QaviLoadHelper.LoadAssetAsync<Template>("Car");
        Run();
        Assert.Same(_asset, third.Result);
    }

    [Fact]
    public void One_asset_under_two_packages_is_counted_together()
    {
        GameTask<Template?> first = QaviLoadHelper.LoadAssetAsync<Template>("Common", "Car");
        GameTask<Template?> second = QaviLoadHelper.LoadAssetAsync<Template>("Car");
        Run();
        Assert.Same(first.Result, second.Result);
        QaviLoadHelper.Release(_asset);
        Assert.Empty(_released);
        QaviLoadHelper.Release(_asset);
        Assert.Equal([5], _released);
    }

    private static void Run()
    {
        for (int i = 0; i < 10; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }
}
