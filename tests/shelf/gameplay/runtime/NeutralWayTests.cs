/*
 * Checks how a wandering thing gets its way from the loaded configuration. The asset and table
 * modules are registered first, then the test asks for ways before the table is there, with it,
 * and after it has been replaced by one whose file does not exist.
 */
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Vantorra.Config;

namespace Tovan.Vantorra.GamePlay.Tests;

public sealed class NeutralWayTests : FreshWorld
{
    [Fact]
    public void Every_wandering_thing_has_one_of_the_ways_and_keeps_it()
    {
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        GameplayConfig tables = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(tables).RunAsync().Forget();
        Assert.Null(NeutralWayPointsGet.GetNeutralWayPoints(1)); // nothing is loaded yet
        tables.NeutralWayPointConfig = Json.Read<NeutralWayPointConfig>(Assets.ReadText("Assets/Vantorra/Configs/Neutral/neutralwaypoints.json")!);

        // The last one draws the very end of the list.
        NeutralWayPoints[] ways = [.. Enumerable.Range(1, 30).Append(8448).Select(static id => NeutralWayPointsGet.GetNeutralWayPoints(id)!)];
        // These 31 ids together meet all three ways, and no other.
        Assert.Equal([1, 2, 3], ways.Select(static way => way.id).Distinct().Order());
        // Each way starts at time 0, and its second point comes later and lies away from zero on
        // both x and z.
        Assert.All(ways, static way => Assert.True(way.wayPoints is [{ time: 0 }, { time: > 0, x: not 0, z: not 0 }, ..]));
        // Index 4 belongs to id 5, so asking again for an id gives the same object.
        Assert.Same(ways[4], NeutralWayPointsGet.GetNeutralWayPoints(5));

        tables.NeutralWayPointConfig = new NeutralWayPointConfig { Files = ["Assets/Vantorra/Configs/Neutral/lost.json"] };
        // Id 1 had a way before, so the answer follows the present table and no earlier one is
        // handed out.
        Assert.Null(NeutralWayPointsGet.GetNeutralWayPoints(1));
    }
}
