using System.Numerics;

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
}
