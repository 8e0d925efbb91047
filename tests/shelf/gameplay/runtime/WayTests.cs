/*
 * Checks two pieces of path geometry: where two rays cross, and which points of a path can be
 * dropped without changing its course.
 */
using System.Numerics;
using Tovan.Vantorra.GamePlay.AI;

namespace Tovan.Vantorra.GamePlay.Tests;

public sealed class WayTests
{
    [Fact]
    public void Rays_cross_only_ahead_of_both()
    {
        // A ray is a start and a direction, and the crossing is sought in x and y: both rays reach
        // (5, 5) after five steps. The second starts 99 away in z and still counts, with the
        // result taking its z from the first.
        Assert.True(RayUtil.TryFindIntersection((default, new(1, 1, 0)), (new(10, 0, 99), new(-1, 1, 0)), out Vector3 at));
        Assert.Equal(new Vector3(5, 5, 0), at);
        // Three refusals: the second ray would have to run backwards to meet the first, the two
        // lie 100 apart in z, and the two are parallel.
        Assert.False(RayUtil.TryFindIntersection((default, new(1, 1, 0)), (new(10, 0, 0), new(1, -1, 0)), out _));
        Assert.False(RayUtil.TryFindIntersection((default, new(1, 1, 0)), (new(10, 0, 100), new(-1, 1, 0)), out _));
        Assert.False(RayUtil.TryFindIntersection((default, new(1, 1, 0)), (new(10, 0, 0), new(1, 1, 0)), out _));
    }

    [Fact]
    public void A_way_loses_the_points_that_say_nothing()
    {
        List<Vector3> straight = [.. Enumerable.Range(0, 12).Select(static i => new Vector3(0, 0, i * 10))];
        // Twelve points in a line with steps of 10 shrink to the two ends.
        Assert.Equal([straight[0], straight[^1]], AIUtil.OptimizePath(straight));
        List<Vector3> bend = [new(0, 0, 0), new(0, 0, 10), new(0, 0, 20), new(10, 0, 20), new(20, 0, 20)];
        // The corner stays besides the ends; the points halfway along each leg go.
        Assert.Equal([bend[0], bend[2], bend[4]], AIUtil.OptimizePath(bend));
        List<Vector3> long_ = [new(0, 0, 0), new(0, 0, 21), new(0, 0, 42), new(0, 0, 63)];
        // Also a straight line, but with steps of 21 instead of 10, and here every point is kept.
        Assert.Equal(long_, AIUtil.OptimizePath(long_));
    }
}
