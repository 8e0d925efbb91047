using System.Collections;
using System.Numerics;
using Tovan.AssetModule;
using Tovan.Engine;

namespace Tovan.Vantorra.Config.Tests;

public sealed class AssetsManagerTests : FreshWorld
{
    private readonly ContentFolder _content = new(
        ("locations.json", """{ "version": "7", "locations": { "Other/": "things/" }, "tags": { "Box": ["Other/Box"] } }"""),
        ("things/Box.xml", "<template name=\"Box\" />"),
        ("things/Tree.xml", "<template name=\"Tree\" />"),
        ("scenes/Yard.xml", "<scene />"),
        ("words.txt", "some words"));

    private readonly AssetsManager _assets = new();

    public AssetsManagerTests() => _assets.SetDefaultPackage("DefaultPackage");

    public override void Dispose()
    {
        base.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void One_release_frees_what_was_loaded_many_times()
    {
        SceneObject box = _assets.Load<SceneObject>("Other/Box")!;
        Assert.Same(box, _assets.Load<SceneObject>("Other/Box"));
        Assert.Same(box, Wait(_assets.LoadAsync<SceneObject>("Other/Box")));
        Assert.Same(box, _assets.Load<SceneObject>("things/Box.xml"));
        Assert.True(_assets.IsAssetCached("Other/Box", typeof(SceneObject)));
        Assert.False(_assets.IsAssetCached("things/Box.xml", typeof(SceneObject)));

        _assets.ReleaseAsset(box);
        Assert.False(_assets.IsAssetCached(box));
        Assert.False(_assets.IsAssetCached("Other/Box", typeof(SceneObject)));
        _assets.ReleaseAsset(box);
    }

    [Fact]
    public void A_missing_asset_is_none_in_every_way_of_asking_and_nothing_is_kept()
    {
        using LogLines log = new();
        Assert.Null(_assets.Load<SceneObject>("no"));
        Assert.Null(Wait(_assets.LoadAsync<SceneObject>("no")));
        Assert.Null(_assets.InstantiateSync("no"));
        Assert.Null(Wait(_assets.InstantiateAsync("no")));
        Assert.Null(_assets.LoadRawFileText("no"));
        int calls = 0;
        _assets.LoadAsyncWithCallback<SceneObject>("no", none => calls += none is null ? 1 : 100);
        FrameLoop.RunUntil(() => calls > 0);
        Assert.Equal(1, calls);
        Assert.Single(log.All);
    }

    [Fact]
    public void Callbacks_come_before_the_asset_counts_as_cached()
    {
        List<bool> cached = [];
        _assets.LoadAsyncWithCallback<SceneObject>("Other/Box", box => cached.Add(_assets.IsAssetCached(box)));
        FrameLoop.RunUntil(() => cached.Count == 1);
        IEnumerator steps = _assets.CorLoadWithCallback<SceneObject>("Other/Tree", tree => cached.Add(_assets.IsAssetCached(tree)));
        Routine.Run(steps);
        FrameLoop.RunUntil(() => cached.Count == 2);
        Assert.Equal([false, false], cached);
        Assert.True(_assets.IsAssetCached("Other/Box", typeof(SceneObject)) && _assets.IsAssetCached("Other/Tree", typeof(SceneObject)));
    }

    [Fact]
    public void A_batch_loads_each_location_once()
    {
        Dictionary<string, SceneObject?>? found = null;
        _assets.LoadAssetsAsyncWithCallback<SceneObject>(["Other/Box", null!, "Other/Box", "Other/Tree", "no"], all => found = all);
        FrameLoop.RunUntil(() => found is not null);
        Assert.Equal(["Other/Box", "Other/Tree", "no"], found!.Keys);
        Assert.Null(found["no"]);
    }

    [Fact]
    public void Instances_stand_where_they_are_put_also_the_second_time()
    {
        Transform parent = new SceneObject("Parent").Transform;
        parent.Position = new(5, 0, 0);
        for (int i = 0; i < 2; i++)
        {
            SceneObject box = i == 0
                ? _assets.InstantiateSync("Other/Box", new Vector3(1, 2, 3), Quaternion.Identity, parent)!
                : Wait(_assets.InstantiateAsync("Other/Box", new Vector3(1, 2, 3), Quaternion.Identity, parent))!;
            Assert.Equal(new Vector3(1, 2, 3), box.Transform.Position);
            Assert.Same(parent, box.Transform.Parent);
        }
    }

    [Fact]
    public void Clearing_keeps_what_is_asked_for_and_refuses_strangers_before_it_lets_go()
    {
        SceneObject box = _assets.Load<SceneObject>("Other/Box")!;
        SceneObject tree = _assets.Load<SceneObject>("Other/Tree")!;
        Assert.Throws<KeyNotFoundException>(() => _assets.ClearAssetsCache([box, new SceneObject("Stranger")]));
        Assert.True(_assets.IsAssetCached(tree));
        _assets.ClearAssetsCache([box]);
        Assert.Equal((true, false), (_assets.IsAssetCached(box), _assets.IsAssetCached(tree)));
        _assets.ClearAssetsCache([("Other/Box", typeof(SceneObject))]);
        Assert.True(_assets.IsAssetCached(box));
        _assets.ClearAssetsCache((EngineObject[]?)null);
        Assert.False(_assets.IsAssetCached(box));
    }

    [Fact]
    public void A_single_scene_is_loaded_once_however_often_it_is_asked_for()
    {
        List<string> loaded = [];
        List<float> progress = [];
        for (int i = 0; i < 2; i++)
        {
            _assets.LoadSceneAsyncWithCallback("Yard", SceneLoadMode.Single, loaded.Add, progress.Add);
        }

        FrameLoop.RunUntil(() => loaded.Count > 0);
        Assert.Equal("Yard", Scenes.Active.Name);
        Assert.Equal(1, progress[^1]);
        _assets.LoadSceneAsyncWithCallback("Yard", SceneLoadMode.Single, loaded.Add);
        Assert.Equal(["Yard", "Yard"], loaded);
    }

    [Fact]
    public void Tags_versions_and_raw_files_come_from_the_first_package()
    {
        Assert.Equal(["Other/Box.xml"], _assets.GetAssetPaths("Box"));
        Assert.Empty(_assets.GetAssetPaths("none"));
        Assert.Equal("7", _assets.GetDefaultPackageVersion());
        Assert.Equal("some words", _assets.LoadRawFileText("words.txt"));
        Assert.Equal("some words", Wait(_assets.LoadRawFileTextAsync("words.txt")));
        _assets.SetDefaultPackage("Another");
        Assert.Equal(("DefaultPackage", "DefaultPackage"), (_assets.DefaultPackageName, Assets.DefaultPackage.Name));
    }

    private static T Wait<T>(GameTask<T> task)
    {
        Assert.True(FrameLoop.RunUntil(() => task.IsDone));
        return task.Result;
    }
}
