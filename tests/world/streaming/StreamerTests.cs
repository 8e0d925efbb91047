using System.Numerics;
using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;
using Tovan.WorldStreamer;
using Proto = Tovan.SceneObjectSystem.Proto;
using SceneObject = Tovan.Engine.SceneObject;

namespace Tovan.Vantorra.World.Tests.Streaming;

/// <summary>The world comes and goes around a car.</summary>
public sealed class StreamerTests : RunningWorld
{
    private readonly List<int> _placed = [];
    private readonly List<int> _returned = [];

    public StreamerTests()
    {
        // A row of tiles along x, and one that lacks.
        Assets.ProvideFolder("Row/", static name => name is "9_0" ? null : () => Template.Make(name, static _ => { }));
        Assets.ProvideFolder("Zones/", static name => name is "0_0" ? () => new TextAsset(SceneFiles.Write(ThreeThings())) : name is "1_0" ? () => new TextAsset(SceneFiles.Write(Nothing())) : name is "2_0" ? () => new TextAsset([1, 2, 3]) : null);
        Streamer.SetWorldSize((1000, 100));
        Kernel.Event.AddListener(CoreEvent.OnSceneObjLoaded, (_, id) => _placed.Add(id));
        Kernel.Event.AddListener(CoreEvent.OnSceneObjReturnToPool, (_, id, _) => _returned.Add(id));
    }

    [Fact]
    public void Zones_around_the_car_are_there_and_far_ones_go_after_a_while()
    {
        Add(EStreamer.Normal, 100, load: 1, unload: 2, "Row", "{0}_{1}");
        Streamer.SetCenterTransformOfAllStreamers(Car);
        Drive(50, 0);
        RunSeconds(1);
        Assert.Equal(["-1_0", "0_0", "1_0"], Content.Order());

        Drive(250, 0);
        RunSeconds(1);
        Assert.Equal(5, Content.Count());     // two away: kept, but not loaded

        Drive(450, 0);
        RunSeconds(2);
        Drive(50, 0);
        RunSeconds(1);
        Assert.Contains("0_0", Content);     // the car came back in time
    }

    [Fact]
    public void What_is_preloaded_is_there_at_once_and_stays_a_while()
    {
        int id = Add(EStreamer.Normal, 100, 1, 2, "Row", "{0}_{1}");
        Streamer.PreloadOnPosition(id, new Vector3(-320, 0, 0)).Forget();
        Assert.Equal(["-4_0"], Content);
        Streamer.SetCenterTransformOfAllStreamers(Car);
        RunSeconds(12);
        Assert.Contains("-4_0", Content);
    }

    [Fact]
    public void Each_kind_of_content_that_is_preloaded_at_a_place_has_a_frame_of_its_own()
    {
        Add(EStreamer.Normal, 100, 1, 2, "Row", "{0}_{1}");
        Add(EStreamer.Normal, 100, 1, 2, "Row", "{0}_{1}");
        Streamer.PreloadOnPositionOffAllStreamers(new Vector3(-320, 0, 0)).Forget();
        Assert.Single(Content);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(2, Content.Count());
    }

    [Fact]
    public void Satellites_and_resident_zones_hold_their_land_until_they_are_given_up()
    {
        int id = Add(EStreamer.Normal, 100, 0, 0, "Row", "{0}_{1}", destroyDelay: 0);
        Transform other = new SceneObject("Rival").Transform;
        other.Position = new Vector3(-450, 0, 0);
        Streamer.SetCenterTransformOfAllStreamers(Car);
        Streamer.AddStreamerSatelliteTransformForAll(other);
        Streamer.SetStreamerZoneResident(id, new Vector3(350, 0, 0), true);
        RunSeconds(1);
        Assert.Equal(["-5_0", "0_0", "3_0"], Content.Order());

        // Nobody took the rival off the list before he left.
        EngineObject.DestroyNow(other.SceneObject);
        Streamer.SetStreamerZoneResident(id, new Vector3(350, 0, 0), false);
        RunSeconds(1);
        RunSeconds(5);
        Assert.Equal(["0_0"], Content);
    }

    [Fact]
    public void Things_of_a_zone_are_announced_when_they_come_and_when_they_go()
    {
        using LogLines log = new();
        Assets.Provide("Thing", static () => Template.Make("Thing", static _ => { }));
        Streamer.SetWorldSize((600, 100));
        Add(EStreamer.BinaryFile, 100, 5, 5, "Zones", "{0}_{1}");
        Streamer.SetCenterTransformOfAllStreamers(Car);
        RunSeconds(1);
        Assert.Equal([11, 13], _placed.Order());     // one has no template, and holds nobody up
        SceneObject thing = SceneObject.Find("Thing(Clone)")!;
        Assert.Equal((new Vector3(1, 2, 3), new Vector3(2)), (thing.Transform.Position, thing.Transform.LocalScale));
        Assert.Contains(log.Errors, static line => line.Contains("Zones/2_0 解析失败!"));
        Streamer.RemoveAllStreamers();
        Assert.Equal([11, 13], _returned.Order());
        FrameLoop.RunFrame(0.02);
        Assert.Empty(Content);
    }

    [Theory]
    [InlineData(10240, 1280, -4, 3)]
    [InlineData(10240, 128, -40, 39)]
    [InlineData(8960, 1280, -3, 3)]
    [InlineData(10000, 1280, -3, 3)]     // a part of a column is none
    public void The_grid_lies_round_the_origin(int worldSize, int zoneSize, int first, int last)
    {
        Assets.ProvideFolder("All/", static name => () => Template.Make(name, static _ => { }));
        Streamer<StreamerZone> grid = new(
            1, Kernel.Inst.GetModule<PerformanceMoniter.IPerformanceManager>()!, Kernel.Inst.GetModule<CoreDefines.Interfaces.IAssetsManager>()!,
            (worldSize, worldSize), zoneSize, 1, 2, "All", "{0}_{1}", "", 100, 0.5f, 5, null, Car, "Grid");
        Assert.Equal((first, last), (grid.Zones.Keys.Min(static z => z.Col), grid.Zones.Keys.Max(static z => z.Col)));
        Assert.Equal(first + (worldSize / zoneSize), grid.GetZonePos(new Vector3(worldSize, 0, 0)).Col);     // on the edge no zone is
    }

    [Fact]
    public void Ids_are_never_used_twice()
    {
        Assert.Equal((1, 2), (Add(EStreamer.Normal, 100, 1, 2, "Row", "{0}_{1}"), Add((EStreamer)7, 100, 1, 2, "Row", "{0}_{1}")));
        Streamer.RemoveStreamer(99);
        Streamer.RemoveAllStreamers();
        Assert.Equal(3, Add(EStreamer.Normal, 100, 1, 2, "Row", "{0}_{1}"));
    }

    private static SceneObjectBunch Nothing() => new() { ScenePrefabList = [], SceneObjectList = [] };

    private static SceneObjectBunch ThreeThings() => new()
    {
        ScenePrefabList = [new ScenePrefab { LoadPath = "Thing" }, new ScenePrefab { LoadPath = "Lost" }],
        SceneObjectList = [Thing(0, 11), Thing(1, 12), Thing(0, 13)],
    };

    private static Proto.SceneObject Thing(int prefab, int id) =>
        new() { WorldPosition = new Vector3(1, 2, 3), WorldRotation = Quaternion.Identity, WorldScale = new Vector3(2), PrefabIndex = prefab, IdInScene = id };
}
