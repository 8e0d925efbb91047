/*
 * Checks how ArtTool lays a frame on the ground given by three points, turns it, aims it at a
 * target and rights it. Results are judged by what they do to the axes, or against an independent
 * calculation such as a search over whole degrees. Comparisons of turns ignore the sign of a
 * quaternion, and those of quaternions do not, so the choice of helper matters. Inputs that define
 * no plane or no direction have their own expected results.
 */
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Tests;

public class PlanesTests
{
    private static readonly Vector3 s_zero = Vector3.Zero;

    /// <summary>
    /// The three points are the origin, one to the right and one ahead. Ground that rises by 1 over
    /// 1 ahead gives a pitch of -45, so nose up is negative. In the last row the ground falls by
    /// tan 30 = 0.577 to the right, which is a roll of -30.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1, 0, 0)]
    [InlineData(0, 1, 1, -45, 0)]
    [InlineData(-0.5773503f, 0, 1, 0, -30)]  // the ground falls to the right
    public void A_frame_lies_on_the_ground(float slopeX, float slopeZ, float z, float pitch, float roll)
    {
        ArtTool.RotateInfo info = ArtTool.GetPlanRotateInfo_NoTarget(s_zero, new Vector3(1, slopeX, 0), new Vector3(0, slopeZ, z));
        Vector3 euler = new(pitch, 0, roll);
        Near.Turns(Rotations.FromEuler(euler), info.Rotation);
        Near.Points(euler, info.EulerAngles, 0.01f);
        // The matrix must turn exactly as the quaternion does, without any shift, and the second
        // matrix must undo the first.
        Near.Points(Vector3.Transform(Vector3.One, info.Rotation), info.L2W_Dir.Point(Vector3.One));
        Near.Points(Vector3.One, info.W2L_Dir.Point(info.L2W_Dir.Point(Vector3.One)));
    }

    [Fact]
    public void Frames_turn_about_the_grounds_normal()
    {
        (Vector3 a, Vector3 b, Vector3 c) = (new Vector3(5, 1, 5), new Vector3(6, 1.5f, 5), new Vector3(5, 1, 6));
        // The edges from a are (1, 0.5, 0) and (0, 0, 1); their cross product, taken so that it
        // points up, is (-0.5, 1, 0).
        Vector3 normal = Vector3.Normalize(new Vector3(-0.5f, 1, 0));
        Quaternion towards = ArtTool.GetPlanRotate_InputTargetDir(new Vector3(1, 0, 2), a, b, c);
        Near.Points(normal, Vector3.Transform(Vector3.UnitY, towards), 1e-3f);
        // The wanted direction is level and the ground is not, so forward can only match its
        // projection onto the ground.
        Vector3 onPlane = Vectors.ProjectOnPlane(new Vector3(1, 0, 2), normal);
        Near.Points(Vector3.Normalize(onPlane), Vector3.Transform(Vector3.UnitZ, towards), 1e-3f);

        Quaternion start = ArtTool.GetPlanRotate_InputAngleY(0, a, b, c);
        Quaternion turned = ArtTool.GetPlanRotate_InputAngleY(30, a, b, c);
        // Only the difference between two turns is measured, about the ground's normal and not the
        // world's up axis; a positive angle must turn in the positive sense of that normal.
        Assert.Equal(30, Vectors.SignedAngle(Vector3.Transform(Vector3.UnitZ, start), Vector3.Transform(Vector3.UnitZ, turned), normal), 0.05f);

        // b + b - a continues the line from a through b, so the points span no plane; the answer
        // is then no turn rather than a failure.
        Assert.Equal(Quaternion.Identity, ArtTool.GetPlanRotate_InputAngleY(30, a, b, b + b - a));
        Assert.Equal(Quaternion.Identity, ArtTool.GetPlanRotate_InputTargetDir(Vector3.UnitX, a, a, a));
    }

    [Fact]
    public void Frames_are_equal_but_for_rounding_and_their_sign()
    {
        ArtTool.RotateInfo info = ArtTool.GetPlanRotateInfo_NoTarget(s_zero, Vector3.UnitX, Vector3.UnitZ);
        // The factor is one step of single precision above 1, so equality allows for rounding. The
        // negated quaternion below is the same turn and still counts as different.
        Assert.True(info == new ArtTool.RotateInfo(info.L2W_Dir, info.W2L_Dir, info.Rotation * 1.0000001f));
        Assert.True(info != new ArtTool.RotateInfo(info.L2W_Dir, info.W2L_Dir, -info.Rotation));
        // A default frame does not even equal itself, so comparing with default cannot reveal a
        // frame that was never set.
        Assert.False(default(ArtTool.RotateInfo).Equals(default(ArtTool.RotateInfo)));
        Assert.Equal("Tovan.Vantorra.Car.ArtTool+RotateInfo", info.ToString());
    }

    [Fact]
    public void Looking_turns_forward_to_the_target_without_roll()
    {
        RandomSource random = new(5);
        for (int i = 0; i < 300; i++)
        {
            Vector3 way = random.OnUnitSphere() * 20;
            Quaternion look = ArtTool.LookAt_Z(Vector3.One, Vector3.One + way)!.Value;
            Near.Points(way / 20, Vector3.Transform(Vector3.UnitZ, look), 1e-3f);
            // A right axis that stays level means that there is no roll.
            Assert.Equal(0, Vector3.Transform(Vector3.UnitX, look).Y, 1e-3f);
        }

        // The picture must not shake behind a car that drives due north or south: the smallest turns count.
        foreach (float side in (float[])[-3e-4f, -1e-4f, 2e-5f, 2e-4f])
        {
            foreach (Vector3 way in (Vector3[])[new(side, side, 1), new(side, -side, -1)])
            {
                // The ways are so close to unit length that they can be compared without
                // normalizing. The tolerance of 1e-6 lies well below the smallest side of 2e-5, so
                // a turn rounded down to due north would fail.
                Near.Points(way, Vector3.Transform(Vector3.UnitZ, ArtTool.LookAt_Z(s_zero, way)!.Value), 1e-6f);
            }
        }

        Near.Quaternions(Quaternion.Identity, ArtTool.LookAt_Z(s_zero, new Vector3(0, 0, 5))!.Value);
        Near.Quaternions(ArtTool.EulerToQuaternion(new Vector3(90, 0, 0)), ArtTool.LookAt_Z(s_zero, new Vector3(0, -2, 0))!.Value);
        // The pitch is written as 270, not -90: both are the same turn, but their quaternions
        // differ in sign, and this comparison would notice.
        Near.Quaternions(ArtTool.EulerToQuaternion(new Vector3(270, 0, 0)), ArtTool.LookAt_Z(s_zero, new Vector3(0, 2, 0))!.Value);
        // A target at the eye's own place gives no direction, hence null; callers must handle it.
        Assert.Null(ArtTool.LookAt_Z(Vector3.One, Vector3.One));
    }

    [Fact]
    public void Eyes_follow_a_target_that_moved()
    {
        Quaternion start = ArtTool.EulerToQuaternion(new Vector3(0, 0, 20));
        // With the target unmoved, the rotation must come back exactly, its roll of 20 included.
        Assert.Equal(start, ArtTool.LookAtOffset(s_zero, Vector3.UnitZ, Vector3.UnitZ, start));
        Near.Turns(Rotations.FromEuler(0, 90, 0), ArtTool.LookAtOffset(s_zero, Vector3.UnitZ, Vector3.UnitX, Quaternion.Identity));
    }

    [Theory]
    [InlineData(30, 0, 0)]
    [InlineData(0, 0, 20)]
    [InlineData(-50, 200, 35)]
    [InlineData(170, 10, 0)]  // on its roof
    [InlineData(0, 0, 90)]    // on its side no turn helps
    public void The_head_comes_as_high_as_a_turn_about_the_right_axis_allows(float x, float y, float z)
    {
        Quaternion start = Rotations.FromEuler(x, y, z);
        Quaternion highest = Rotations.FromEuler(ArtTool.YHighestRotate(new Vector3(x, y, z)));
        Vector3 right = Vector3.Transform(Vector3.UnitX, start);
        // The right axis must stay where it was, which proves that the car was turned about that
        // axis alone.
        Near.Points(right, Vector3.Transform(Vector3.UnitX, highest), 2e-3f);

        float best = -1;
        for (int degrees = 0; degrees < 360; degrees++)
        {
            // A search over whole degrees misses the peak by at most half a degree, which costs 1
            // - cos 0.5°, about 0.00004 of height and far below the tolerance. For the car on its
            // side the right axis is upright, so each try gives a height of about 0.
            best = MathF.Max(best, Vector3.Transform(Vector3.UnitY, Rotations.AngleAxis(degrees, right) * start).Y);
        }

        Assert.Equal(best, Vector3.Transform(Vector3.UnitY, highest).Y, 1e-3f);
    }
}
