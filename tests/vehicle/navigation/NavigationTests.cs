using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Navigation;
using Tovan.Vantorra.Navigation;

namespace Tovan.Vantorra.Car.Tests;

public sealed class NavigationTests(ITestOutputHelper output) : FreshWorld
{
    [Fact]
    public void A_racing_line_cuts_the_corner_but_stays_on_the_road()
    {
        Vector3[] corner = [default, new(0, 1, 40), new(0, 1, 80), new(40, 1, 80), new(80, 1, 80), new(120, 0, 80)];
        FoundPath path = new(corner[0], corner[^1]) { Points = [.. corner] };
        new SceneObject("Driver").AddComponent<RacingLineModifier>().Apply(path);
        Assert.Equal([corner[0], corner[^2], corner[^1]], [path.Points[0], path.Points[^2], path.Points[^1]]);
        Assert.True(path.Points[2].Z < 79, $"the corner moved to {path.Points[2]}");
        Assert.All(path.Points.Zip(corner), static p => Assert.InRange(Vector3.Distance(p.First, p.Second), 0, 5.01f));
    }

    [Fact]
    public async Task A_match_has_the_ways_of_its_map_and_finds_them_fast()
    {
        NavigationManager navigation = new();
        SceneObject map = SceneObject.Instantiate(Assets.Load<SceneObject>("world/Minimap")!);
        map.Name = "Minimap";
        await navigation.BuildPathfindingGraph("", 0, 0, default, 0);
        PathNet net = PathFinder.Current!.Net;

        // From one end of the land to the other.
        int from = net.Nearest(new Vector3(-3500, 0, -3500));
        int to = net.Nearest(new Vector3(3500, 0, 3500));
        List<int> way = [];
        double best = Speed.Of(() => Assert.True(net.TryFind(from, to, way)), 2);
        Assert.InRange(way.Zip(way.Skip(1), (a, b) => Vector3.Distance(net[a], net[b])).Sum(), 5000, 20_000);
        output.WriteLine($"{way.Count} points, {best:F2} ms");
        Assert.InRange(best, 0, 2);
    }
}
