using System.Numerics;
using Tovan.Vantorra.GamePlay.AI;

namespace Tovan.Vantorra.GamePlay.Tests;

public sealed class ThrowTests
{
    private static readonly Vector3 s_start = new(3, 20, -4);
    private static readonly Vector3 s_end = new(43, 12, 26);

    [Fact]
    public void Each_way_to_throw_arrives()
    {
        Assert.True(ProjectileUtil.VelocitiesBySpeed(s_start, s_end, 30, out Vector3 low, out Vector3 high));
        foreach (Vector3 velocity in (Vector3[])
        [
            ProjectileUtil.VelocityByTime(s_start, s_end, 3), ProjectileUtil.VelocityByAngle(s_start, s_end, 35), ProjectileUtil.VelocityByHeight(s_start, s_end, 15),
            ProjectileUtil.VelocityByA(s_start, s_end, -0.03f), low, high,
        ])
        {
            Assert.True(ProjectileUtil.FlightTest(s_start, s_end, velocity, FlightTestMode.Both, out float seconds), velocity.ToString());
            Assert.InRange(Vector3.Distance(s_end, ProjectileUtil.PositionAtTime(s_start, velocity, seconds, -9.81f)), 0, 0.05f);
        }

        Assert.True(low.Y < high.Y);
        Assert.False(ProjectileUtil.VelocitiesBySpeed(s_start, s_end, 10, out _, out _));
        Assert.Equal(10.194f, ProjectileUtil.ElevationalReach(default, 0, 10, out float angle), 3);
        Assert.Equal(45, angle, 2);
    }

    [Fact]
    public void Rays_cross_only_ahead_of_both()
    {
        Assert.True(RayUtil.TryFindIntersection((default, new(1, 1, 0)), (new(10, 0, 99), new(-1, 1, 0)), out Vector3 at));
        Assert.Equal(new Vector3(5, 5, 0), at);
        Assert.False(RayUtil.TryFindIntersection((default, new(1, 1, 0)), (new(10, 0, 0), new(1, -1, 0)), out _));
        Assert.False(RayUtil.TryFindIntersection((default, new(1, 1, 0)), (new(10, 0, 100), new(-1, 1, 0)), out _));
        Assert.False(RayUtil.TryFindIntersection((default, new(1, 1, 0)), (new(10, 0, 0), new(1, 1, 0)), out _));
    }

    [Fact]
    public void A_way_loses_the_points_that_say_nothing()
    {
        List<Vector3> straight = [.. Enumerable.Range(0, 12).Select(static i => new Vector3(0, 0, i * 10))];
        Assert.Equal([straight[0], straight[^1]], AIUtil.OptimizePath(straight));
        List<Vector3> bend = [new(0, 0, 0), new(0, 0, 10), new(0, 0, 20), new(10, 0, 20), new(20, 0, 20)];
        Assert.Equal([bend[0], bend[2], bend[4]], AIUtil.OptimizePath(bend));
        List<Vector3> long_ = [new(0, 0, 0), new(0, 0, 21), new(0, 0, 42), new(0, 0, 63)];
        Assert.Equal(long_, AIUtil.OptimizePath(long_));
    }
}
