using System.Numerics;
using Tovan.Engine.Navigation;

namespace Tovan.Engine.Tests;

public class PathTests
{
    public PathTests() => FrameLoop.Reset();

    [Fact]
    public void The_shortest_way_wins_and_modifiers_see_it_first()
    {
        // A square with a long and a short side, and an island.
        AddNet(([0, 0], [1, 3]), ([0, 100], [2]), ([100, 100], []), ([300, 0], [2]), ([900, 900], []));
        PathSeeker seeker = new SceneObject("Car").AddComponent<PathSeeker>();
        seeker.SceneObject.AddComponent<Lift>();
        FoundPath path = seeker.Search(new Vector3(-5, 0, 0), new Vector3(110, 0, 100));
        Assert.False(path.IsDone);
        Assert.True(FrameLoop.RunUntil(() => path.IsDone));
        Assert.False(path.HasError);
        Assert.Equal([new(-5, 1, 0), new(0, 1, 0), new(0, 1, 100), new(100, 1, 100), new(110, 1, 100)], path.Points);

        FoundPath toIsland = seeker.Search(Vector3.Zero, new Vector3(900, 0, 900));
        Assert.True(FrameLoop.RunUntil(() => toIsland.IsDone));
        Assert.Equal((true, 0), (toIsland.HasError, toIsland.Points.Count));
    }

    [Fact]
    public void Without_a_map_the_answer_is_an_error_at_once_and_a_cancelled_search_never_answers()
    {
        PathSeeker seeker = new SceneObject("Car").AddComponent<PathSeeker>();
        Assert.Equal((true, true), (seeker.Search(Vector3.Zero, Vector3.One).HasError, seeker.IsDone));
        AddNet(([0, 0], [1]), ([50, 0], []));
        int answers = 0;
        seeker.Search(Vector3.Zero, new Vector3(50, 0, 0), _ => answers++);
        seeker.Cancel();
        for (int i = 0; i < 30; i++)
        {
            Thread.Sleep(1);
            FrameLoop.RunFrame(0.02);
        }

        Assert.Equal((0, true), (answers, seeker.IsDone));
    }

    private static void AddNet(params (float[] At, int[] To)[] points)
    {
        PathFinder finder = new SceneObject("PathFinder").AddComponent<PathFinder>();
        finder.Points = [.. points.Select(static p => new PathPoint { At = new Vector3(p.At[0], 0, p.At[1]), To = p.To })];
    }

    private sealed class Lift : Component, IPathModifier
    {
        public int Order => 1;

        public void Apply(FoundPath path) => path.Points = [.. path.Points.Select(static p => p + Vector3.UnitY)];
    }
}
