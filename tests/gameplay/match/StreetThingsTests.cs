using System.Numerics;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.PerformanceMoniter;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.World;

namespace Tovan.Vantorra.GamePlay.Tests.Match;

/// <summary>What stands beside the roads of a match, and answers cars.</summary>
public sealed class StreetThingsTests : FreshWorld
{
    private readonly PerformanceManager _pools = new();

    [Fact]
    public void Poles_and_signs_break_and_are_whole_when_they_are_used_again()
    {
        Open();
        string[] breakable = [.. WorldLand.Things.Where(static thing => thing.Kind.IsBreakable).Select(static thing => thing.Mesh).Distinct()];
        Assert.Contains("building/Pole", breakable);
        Assert.All(breakable, static mesh => Assert.NotNull(Assets.Load<Template>($"Assets/Vantorra/BundleResources/World/{mesh}.prefab")!.Root.GetComponent<DestructibleItem>()));

        const string location = "Assets/Vantorra/BundleResources/World/building/Pole.prefab";
        Assert.True(_pools.IsPoolObjectAvailable(location)); // made behind the loading picture
        SceneObject pole = Take(location);
        DestructibleItem item = pole.GetComponent<DestructibleItem>()!;
        item.Crash(Vector3.Zero, Vector3.UnitZ * 20, Vector3.UnitY, Vector3.UnitX);
        Assert.True(item.BrokenObj!.ActiveSelf && !item.NormalObj!.ActiveSelf);
        Assert.True(_pools.ReturnInstToPool(location, pole));
        Assert.Same(pole, Take(location));
        Assert.True(!item.BrokenObj.ActiveSelf && item.NormalObj.ActiveSelf);
    }

    [Fact]
    public void The_fast_match_has_them_too()
    {
        Open();
        Assets.Load<Template>(MapId.Test_3x3.ResPath() + "/GroundTiles/-1_0_big.prefab")!.Instantiate();
        DestructibleItem[] breakable = SceneObject.FindComponents<DestructibleItem>();
        Assert.True(breakable.Length > 5);
        Assert.All(breakable, static item => Assert.True(item.NormalObj!.ActiveInHierarchy && item.myCollider!.IsTrigger));
    }

    private void Open()
    {
        AssetsManager assets = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(_pools).RegisterModule(new WorldStreamer.WorldStreamer()).RegisterModule(new LogicInteractiveEnvironment());
        assets.SetDefaultPackage("DefaultPackage");
        Kernel.Inst.RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(static () => Kernel.Inst.IsRunning));
        GameTask pools = WorldPreparation.LoadPools(MapId.Desert_10x10_Formal.ResPath(), default);
        Assert.True(FrameLoop.RunUntil(() => pools.IsDone));
    }

    private SceneObject Take(string location)
    {
        SceneObject? taken = null;
        _pools.InstantiateWithCallback(location, null, worldPositionStays: false, made => taken = made);
        Assert.True(FrameLoop.RunUntil(() => taken is not null));
        return taken!;
    }
}
