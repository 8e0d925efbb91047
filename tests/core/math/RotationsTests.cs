/*
 * Checks ArtTool's own quaternion arithmetic: Euler angles there and back, blends, turns about an
 * axis, and the step between a child's local and world rotation. Many expectations compare the
 * quaternion's components, so its sign and length matter and not only the turn it stands for. A
 * final test reads a time stamp for file names back into a date.
 */
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Tests;

public class RotationsTests
{
    private const float HalfRoot = 0.70710677f;

    /// <summary>
    /// Angles are read back between -180 and 180, so 270 returns as -90. With the nose straight up
    /// only the sum of heading and roll is defined: 40 + 30 is read as heading 70 and roll 0.
    /// </summary>
    [Theory]
    [InlineData(30, 40, 50, 30, 40, 50)]
    [InlineData(-89, 170, -170, -89, 170, -170)]
    [InlineData(0, 270, 0, 0, -90, 0)]
    [InlineData(90, 40, 0, 90, 40, 0)]
    [InlineData(-90, 40, 30, -90, 70, 0)]  // nose up: roll and heading are one turn
    public void A_car_reads_its_angles_back(float x, float y, float z, float readX, float readY, float readZ)
    {
        Quaternion rotation = ArtTool.EulerToQuaternion(new Vector3(x, y, z));
        Vector3 read = ArtTool.QuaternionToEuler(rotation);
        Near.Points(new Vector3(readX, readY, readZ), read, 0.02f);
        Near.Turns(rotation, ArtTool.EulerToQuaternion(read));
    }

    [Fact]
    public void A_sine_just_above_one_is_straight_down()
    {
        // Twice the product of the two parts is about 1.0000002, and an arcsine of that would be
        // NaN; the result must be exactly 90.
        Quaternion rounded = new(0.70710686f, 0, 0, 0.70710686f);
        Assert.Equal(90, ArtTool.QuaternionToEuler(rounded).X);
    }

    [Fact]
    public void Blends_follow_the_arc_as_it_is_given()
    {
        Quaternion quarter = ArtTool.EulerToQuaternion(new Vector3(0, 90, 0));
        Near.Quaternions(ArtTool.EulerToQuaternion(new Vector3(0, 45, 0)), ArtTool.QuaternionSlerp(Quaternion.Identity, quarter, 0.5f));
        // The negated end is the same turn, but the blend does not switch to the shorter arc. The
        // quaternions are 135 degrees apart, so half way lies 67.5 degrees along, with sine 0.9239
        // and cosine 0.3827.
        Near.Quaternions(new Quaternion(0, -0.9238794f, 0, 0.38268343f), ArtTool.QuaternionSlerp(Quaternion.Identity, -quarter, 0.5f));
        // The straight blend holds its share between 0 and 1: 2 gives the end and -1 the start.
        Near.Quaternions(quarter, ArtTool.QuaternionLerp(Quaternion.Identity, quarter, 2));
        Near.Quaternions(Quaternion.Identity, ArtTool.QuaternionLerp(Quaternion.Identity, quarter, -1));

        Quaternion close = new(0, MathF.Sin(0.05f), 0, MathF.Cos(0.05f));
        // For ends this close, the slerp is a plain mean of the components and is not normalized.
        // A true arc would have a W about 0.0003 larger, which the tolerance would catch.
        Near.Quaternions(new Quaternion(0, close.Y / 2, 0, (close.W + 1) / 2), ArtTool.QuaternionSlerp(Quaternion.Identity, close, 0.5f));
    }

    [Fact]
    public void An_axis_counts_by_its_direction_alone()
    {
        // Without an axis only the cosine part is left, so the result is not a unit quaternion.
        Assert.Equal(new Quaternion(0, 0, 0, HalfRoot), ArtTool.AngleAxis(90, Vector3.Zero));
        Near.Quaternions(new Quaternion(0, 0, HalfRoot, HalfRoot), ArtTool.AngleAxis(90, new Vector3(0, 0, 2)));
    }

    [Fact]
    public void A_wheel_turns_with_its_car_and_back()
    {
        Quaternion car = Rotations.FromEuler(10, 120, 5);
        Quaternion wheel = Rotations.FromEuler(70, 20, 0);
        Quaternion inWorld = ArtTool.GetChildRotation(car, wheel);
        // A point in the wheel's space is turned by the wheel first and then by the car; the
        // combined rotation must keep that order.
        Near.Points(Vector3.Transform(Vector3.Transform(Vector3.UnitZ, wheel), car), Vector3.Transform(Vector3.UnitZ, inWorld));
        Near.Quaternions(wheel, ArtTool.GetChildLocalRotation(car, inWorld));
        // A length of 3 tells an inverse from a mere conjugate, which would give 9 times the
        // identity here.
        Near.Quaternions(Quaternion.Identity, ArtTool.QuaInv(car * 3) * (car * 3));
    }

    [Fact]
    public void Times_fit_into_file_names()
    {
        // The time stands within the test, whatever day it is.
        DateTime before = DateTime.Now.AddMilliseconds(-1);
        string[] parts = ArtTool.GetTimeNow(true).Split('-', '_', '.');
        int[] n = [.. parts.Select(int.Parse)];
        Assert.InRange(new DateTime(n[0], n[1], n[2], n[3], n[4], n[5], n[6]), before, DateTime.Now);
        // Fixed widths with leading zeros let names sorted as text stand in order of time.
        Assert.Equal([4, 2, 2, 2, 2, 2, 3], parts.Select(static part => part.Length));
        Assert.Matches(@"^\d{4}-\d\d-\d\d_\d\d_\d\d_\d\d$", ArtTool.GetTimeNow(false));
    }
}
