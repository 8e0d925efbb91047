/*
 * Checks the vector geometry in ArtTool against points worked out by hand: climbing a ball,
 * walking a circle, turning one vector away from another, splitting a force into push and torque,
 * and swinging a camera over a sphere. The tests share two unit vectors and no changing state, so
 * they can run in any order. Rounded results go through Near.Points or a tolerance, while results
 * that must come back untouched are compared exactly.
 */
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Tests;

public class SpheresTests
{
    private static readonly Vector3 s_x = Vector3.UnitX;
    private static readonly Vector3 s_y = Vector3.UnitY;

    /// <summary>
    /// At radius 1 and height 0.5 the sideways part is sqrt(1 - 0.25) = 0.866. Heights beyond the
    /// radius stop at the pole, so 1.2 gives (0, 1).
    /// </summary>
    [Theory]
    [InlineData(1, 0.5f, 0.8660254f, 0.5f)]
    [InlineData(-1, -0.5f, 0.8660254f, -0.5f)]
    [InlineData(1, 1.2f, 0, 1)]
    [InlineData(1, -1.2f, 0, -1)]
    public void A_point_climbs_a_ball(float radius, float height, float x, float y) =>
        Near.Points(new Vector3(x, y, 0), ArtTool.BallPointUp(radius, s_x, height));

    [Fact]
    public void A_point_that_climbs_keeps_its_heading()
    {
        // The height is added to the start's own: -2 + 3.5 = 1.5. The horizontal part shrinks to
        // keep the length at 3, but its direction stays.
        Vector3 from = new(1, -2, 2);
        Vector3 to = ArtTool.BallPointUp(3, from, 3.5f);
        Assert.Equal((3, 1.5f), (MathF.Round(to.Length(), 4), to.Y));
        Assert.Equal(0, Vectors.Angle(from.ZeroHeight(), to.ZeroHeight()), 0.05f);
    }

    [Fact]
    public void Circles_run_both_ways_from_their_start()
    {
        Near.Points(new Vector3(0, 0, 2), ArtTool.FindCirclePoint(s_y, s_x, 2, Vector3.Zero, 90, true));
        Near.Points(new Vector3(0, 0, -2), ArtTool.FindCirclePoint(s_y, s_x, 2, Vector3.Zero, 90, false));
        // Here the same quarter turn gives the second argument's own direction at length 2, not a
        // point on the z axis.
        Near.Points(new Vector3(1.4142135f, 1.4142135f, 0), ArtTool.FindCirclePoint(s_y, s_x + s_y, 2, Vector3.Zero, 90, true));
    }

    [Fact]
    public void A_vector_turns_on_away_from_another()
    {
        Near.Points(new Vector3(-1, 1, 0), ArtTool.RotateVector(s_x, s_y, MathF.PI / 4));
        Near.Points(new Vector3(1, 1, 0), ArtTool.RotateVector(s_x, s_y, -MathF.PI / 4));
        Assert.Equal(s_y, ArtTool.RotateVector(s_x, s_y, 0));
        // Opposite vectors span no plane to turn in, so the result is null.
        Assert.Null(ArtTool.RotateVector(s_x, s_x * -2, 1));
        Vector3 a = new(1, 2, 3);
        Vector3 b = new(-1, 0.5f, 2);
        Vector3 turned = ArtTool.RotateVector(a, b, 0.5f)!.Value;
        Assert.Equal(0.5f, Vectors.Angle(b, turned).ToRad(), 1e-3f);
        // Both angles differ by the same 0.5, which shows that the turn stays in the plane of a
        // and b.
        Assert.Equal(0.5f, (Vectors.Angle(a, turned) - Vectors.Angle(a, b)).ToRad(), 1e-3f);
    }

    [Fact]
    public void A_force_pushes_and_turns_a_ball()
    {
        Assert.Equal(Vector3.UnitZ, ArtTool.BallRotationAxis(s_x, s_y));
        Assert.Equal(Vector3.Zero, ArtTool.BallRotationAxis(s_x, s_x * 2));
        Assert.Null(ArtTool.BallRotationAxis(Vector3.Zero, s_x));

        // The torque is arm cross force. A force square to the arm leaves no push, and a zero arm
        // leaves no torque.
        Assert.Equal((s_x + s_y, Vector3.UnitZ), ArtTool.ForceTorque(s_x, s_x + s_y));
        Assert.Equal((Vector3.Zero, Vector3.UnitZ * 3), ArtTool.ForceTorque(s_x, s_y * 3));
        Assert.Equal((s_x * 2, Vector3.Zero), ArtTool.ForceTorque(s_x, s_x * 2));
        Assert.Equal((s_x, Vector3.Zero), ArtTool.ForceTorque(Vector3.Zero, s_x));
    }

    /// <summary>
    /// Limits of (0, 0) hold nothing back, as pitch 30 passes in full. With (-10, 45), pitch -80
    /// stops at -10, and sin(-10°) = -0.1736.
    /// </summary>
    [Theory]
    [InlineData(90, 0, 0, 0, -1, 0, 0)]                     // to the left, seen from above with z ahead
    [InlineData(0, 30, 0, 0, 0, 0.5f, 0.8660254f)]
    [InlineData(0, 80, -10, 45, 0, 0.70710677f, 0.70710677f)]  // held at the highest elevation
    [InlineData(0, -80, -10, 45, 0, -0.17364818f, 0.9848077f)]
    public void A_camera_swings_over_a_sphere(float yaw, float pitch, float lowest, float highest, float x, float y, float z) =>
        Near.Points(new Vector3(x, y, z), ArtTool.SphereOffsetAngle(
            Vector3.Zero, 1, new Vector3(0, 0, 2), new Vector2(yaw, pitch), Vector3.UnitZ, new Vector2(lowest, highest)));

    [Fact]
    public void A_camera_without_a_heading_borrows_one()
    {
        Vector3 above = new(0, 2, 0);
        // Zero angles return the position as it is, at distance 2 although the radius is 1.
        Assert.Equal(above, ArtTool.SphereOffsetAngle(Vector3.Zero, 1, above, Vector2.Zero, Vector3.UnitZ));
        Assert.Equal(s_x, ArtTool.SphereOffsetAngle(s_x, 0, above, Vector2.One, Vector3.UnitZ));
        // Straight above, the camera has no horizontal heading, and the borrowed one is vertical
        // too, so the centre comes back.
        Assert.Equal(Vector3.Zero, ArtTool.SphereOffsetAngle(Vector3.Zero, 1, above, Vector2.One, Vector3.UnitY));
        Vector3 swung = ArtTool.SphereOffsetAngle(Vector3.Zero, 2, above, new Vector2(0, 5), Vector3.UnitZ);
        Assert.Equal(2, swung.Length(), 1e-4f);
        Assert.True(swung is { Y: > 0, X: 0 }, swung.ToString());
    }
}
