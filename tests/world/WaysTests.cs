using System.Diagnostics;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Minimap;
using Tovan.Engine.Navigation;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.World.Tests;

/// <summary>How computer drivers get from any place of the desert to any other.</summary>
public sealed class WaysTests(ITestOutputHelper output) : FreshWorld
{
    /// <summary>From between houses, yards and markets as well.</summary>
    [Fact]
    public void No_way_leads_through_a_wall()
    {
        Measure();
        Obstacles obstacles = WorldLand.Land.Obstacles;
        GroundWays ways = new(WorldLand.Land);
        Random chance = new(2);
        List<string> faults = [];
        int found = 0;
        foreach (Place town in WorldLand.Land.Places.Where(static place => place.Kind == "Town"))
        {
            for (int i = 0; i < 60; i++)
            {
                (Vector2 from, Vector2 to) = (FreePlace(town), FreePlace(town));
                if (ways.Find(Vectors.FromMap(from), Vectors.FromMap(to)) is not { } way)
                {
                    continue;
                }

                found++;
                const float CarHalfWidth = 0.9f;
                int hit = Enumerable.Range(1, way.Count - 1).FirstOrDefault(at => !obstacles.IsClear(Vectors.OnMap(way[at - 1]), Vectors.OnMap(way[at]), CarHalfWidth));
                if (hit > 0)
                {
                    faults.Add($"from {from:0} to {to:0}: hit at {way[hit - 1]:0}, point {hit} of {way.Count}");
                }
            }
        }

        output.WriteLine($"{found} ways, {faults.Count} lead through something\n{string.Join('\n', faults)}");
        Assert.InRange(faults.Count, 0, found / 50);

        Vector2 FreePlace(Place town) => FreePlaceIn(town, chance);
    }

    /// <summary>Nobody is led into what a mode has put on the land.</summary>
    [Fact]
    public void A_way_leads_round_a_loop_while_it_stands()
    {
        Detour loop = new SceneObject("Loop").AddComponent<Detour>();
        loop.Size = new Vector2(30, 74);
        loop.Transform.Position = new Vector3(-330, 0, 368);
        loop.SceneObject.SetActive(false);
        loop.SceneObject.SetActive(true);
        (Vector2 from, Vector2 to) = (new(-330, 268), new(-330, 468));
        Assert.False(Detour.IsClear(from, to, 0));
        List<Vector3> way = new GroundWays(WorldLand.Land).Find(Vectors.FromMap(from), Vectors.FromMap(to))!;
        Assert.All(way.Zip(way.Skip(1)), static piece => Assert.True(Detour.IsClear(Vectors.OnMap(piece.First), Vectors.OnMap(piece.Second), 1)));
        loop.SceneObject.SetActive(false);
        Assert.True(Detour.IsClear(from, to, 0));
    }

    /// <summary>The line on the map, whose beginning a player follows out of a yard.</summary>
    [Fact]
    public void The_way_on_the_map_leaves_a_town_between_its_houses()
    {
        Measure();
        SceneObject map = SceneObject.Instantiate(Assets.Load<SceneObject>(MapId.FreeRoam_Formal.ResPath() + "/Minimap.prefab")!);
        MinimapRoute route = map.GetComponentInChildren<MinimapRoute>()!;
        PathFinder finder = map.GetComponentInChildren<PathFinder>()!;
        (route.StartingPoint, route.Destination) = (new SceneObject("Car").Transform, new SceneObject("Goal").Transform);
        Random chance = new(3);
        int walled = 0;
        int left = 0;
        foreach (Place town in WorldLand.Land.Places.Where(static place => place.Kind == "Town"))
        {
            for (int i = 0; i < 20; i++)
            {
                route.StartingPoint.Position = Vectors.FromMap(FreePlaceIn(town, chance));
                route.Destination.Position = route.StartingPoint.Position + new Vector3(0, 0, 900);
                route.Recompute();
                if (IsOpen())
                {
                    continue;
                }

                walled++;
                FrameLoop.RunUntil(IsOpen, 60);
                left += IsOpen() ? 0 : 1;
            }
        }

        output.WriteLine($"{walled} begin behind a wall, {left} lead through it");
        Assert.InRange(walled, 5, int.MaxValue);
        Assert.InRange(left, 0, walled / 5);

        bool IsOpen() => finder.HasRoom(route.Positions[0], route.Positions[1], 0.9f);
    }

    /// <summary>Not over it, as if the deck were at his feet, nor is he shut in between its rails.</summary>
    [Fact]
    public void Whoever_stands_below_a_bridge_drives_out_below_it()
    {
        Measure();
        Land land = WorldLand.Land;
        GroundWays ways = new(land);
        Vector2[] crossings =
        [
            .. from line in land.Roads.Roads
               from bridge in line.Bridges
               from other in land.Roads.Roads
               where other != line
               let below = other.Points.FirstOrDefault(at => line.Points[bridge.First..bridge.Last].Any(deck => Vector2.Distance(deck, at) < 2))
               where below != default
               select below,
        ];
        Assert.NotEmpty(crossings);
        foreach (Vector2 place in crossings)
        {
            List<Vector3>? way = ways.Find(OnGround(place), OnGround(place + new Vector2(200, 300)));
            Assert.NotNull(way);
            Assert.All(way.TakeWhile(at => Vector2.Distance(Vectors.OnMap(at), place) < 25), at => Assert.InRange(at.Y - land.SurfaceAt(at.X, at.Z), -1, 1));
            Assert.True(way.Max(at => Vector2.Distance(Vectors.OnMap(at), place)) > 100, $"he is shut in at {place:0}");
        }

        Vector3 OnGround(Vector2 at) => Vectors.FromMap(at, land.SurfaceAt(at.X, at.Y));
    }

    [Fact]
    public void A_driver_finds_short_ways_over_open_ground_that_he_can_drive()
    {
        Measure();
        Stopwatch watch = Stopwatch.StartNew();
        GroundWays ways = new(WorldLand.Land);
        output.WriteLine($"made in {watch.Elapsed.TotalMilliseconds:0} ms");
        Random chance = new(1);
        int found = 0;
        double longest = 0;
        double detour = 0;
        watch.Restart();
        const int searches = 100;
        for (int i = 0; i < searches; i++)
        {
            Vector3 from = new(-1920 + chance.Next(-2500, 2500), 0, 640 + chance.Next(-2500, 2500));
            (float sine, float cosine) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
            Vector3 to = from + (new Vector3(cosine, 0, sine) * 500);
            double before = watch.Elapsed.TotalMilliseconds;
            List<Vector3>? way = ways.Find(from, to);
            longest = Math.Max(longest, watch.Elapsed.TotalMilliseconds - before);
            if (way is not null)
            {
                found++;
                detour += way.Zip(way.Skip(1), static (a, b) => Vector2.Distance(Vectors.OnMap(a), Vectors.OnMap(b))).Sum() / 500;
            }
        }

        output.WriteLine($"{found} of {searches} found, {detour / found:0.00} of the straight line, {watch.Elapsed.TotalMilliseconds / searches:0.0} ms each, {longest:0} ms at most");
        Assert.InRange(found, searches * 0.8, searches);
        Assert.InRange(detour / found, 1, 1.4);
    }

    private static Vector2 FreePlaceIn(Place town, Random chance)
    {
        Vector2 at;
        do
        {
            at = town.At + (new Vector2(chance.NextSingle() - 0.5f, chance.NextSingle() - 0.5f) * town.Size);
        }
        while (!WorldLand.Land.Obstacles.IsClear(at, at + Vector2.UnitX, 2));
        return at;
    }

    /// <summary>Else the way on the map leads round half the desert.</summary>
    [Fact]
    public void Whoever_comes_along_a_road_turns_into_each_that_it_meets()
    {
        WorldContent.Offer();
        PathNet net = SceneObject.Instantiate(Assets.Load<SceneObject>(MapId.FreeRoam_Formal.ResPath() + "/Minimap.prefab")!).GetComponentInChildren<PathFinder>()!.Net;
        IReadOnlyList<RoadLine> roads = WorldLand.Land.Roads.Roads;
        List<string> faults = [];
        int met = 0;
        foreach ((RoadLine road, RoadLine other) in roads.SelectMany((road, i) => roads.Skip(i + 1).Select(other => (road, other))))
        {
            for (int i = 0; i < road.Points.Length; i++)
            {
                int at = Array.FindIndex(other.Points, point => Vector2.DistanceSquared(point, road.Points[i]) < 8);
                if (at < 0 || IsBridge(road, i) || IsBridge(other, at))
                {
                    continue;
                }

                met++;
                float metres = Driven(Along(road, i), Along(other, at));
                if (metres > 500)
                {
                    faults.Add($"at {road.Points[i]:0}: {metres:0} m");
                }

                // Where they run side by side, once is enough.
                i += 50;
            }
        }

        output.WriteLine($"{met} meetings");
        Assert.NotEqual(0, met);
        Assert.True(faults.Count == 0, $"{faults.Count} of {met} meetings are missed\n{string.Join('\n', faults)}");

        static bool IsBridge(RoadLine road, int point) => road.Bridges.Any(bridge => point >= bridge.First - 5 && point <= bridge.Last + 5);

        static Vector3 Along(RoadLine road, int point) => Vectors.FromMap(road.Points[point >= 30 ? point - 30 : Math.Min(point + 30, road.Points.Length - 1)]);

        float Driven(Vector3 from, Vector3 to)
        {
            List<int> way = [];
            return net.TryFind(net.Nearest(from), net.Nearest(to), way) ? way.Zip(way.Skip(1), (a, b) => Vector3.Distance(net[a], net[b])).Sum() : float.PositiveInfinity;
        }
    }

    /// <summary>As behind a loading screen.</summary>
    private void Measure()
    {
        WorldContent.Offer();
        Stopwatch watch = Stopwatch.StartNew();
        GameTask measuring = ThingOutlines.Measure(WorldLand.Land, WorldLand.Things);
        while (!measuring.IsDone)
        {
            FrameLoop.RunFrame(0.02);
            Thread.Yield();
        }

        output.WriteLine($"{WorldLand.Land.Obstacles.Count} obstacles after {watch.Elapsed.TotalMilliseconds:0} ms");
    }
}
