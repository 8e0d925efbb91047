using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Tests.Maths;

public class RotationsTests
{
    public static TheoryData<float, float, float> Angles()
    {
        TheoryData<float, float, float> data = [];
        foreach (float x in (float[])[0, 30, 89.9f, 270.1f, 315])
        {
            foreach (float y in (float[])[0, 90, 181, 359])
            {
                foreach (float z in (float[])[0, 45, 200])
                {
                    data.Add(x, y, z);
                }
            }
        }

        return data;
    }

    [Theory]
    [MemberData(nameof(Angles))]
    public void Euler_angles_turn_about_z_then_x_then_y_and_read_back(float x, float y, float z)
    {
        Vector3 euler = new(x, y, z);
        Quaternion rotation = Rotations.FromEuler(euler);
        foreach (Vector3 axis in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ])
        {
            Reference.Close(Reference.Turn(euler, axis), Vector3.Transform(axis, rotation), 1e-5f);
        }

        Vector3 back = Rotations.ToEuler(rotation);
        Assert.InRange(MathF.Abs(MathEx.DeltaAngle(x, back.X)), 0, 0.01f);
        Assert.InRange(MathF.Abs(MathEx.DeltaAngle(y, back.Y)), 0, 0.05f);
        Assert.InRange(MathF.Abs(MathEx.DeltaAngle(z, back.Z)), 0, 0.05f);
    }

    [Theory]
    [InlineData(-90, 0, 0, 270, 0)]
    [InlineData(-90, 40, 30, 270, 70)]  // straight up, both turns are about the same axis
    [InlineData(90, 40, 30, 90, 10)]
    [InlineData(120, 0, 0, 60, 180)]    // past the pole the same pose has another name
    [InlineData(-30, -10, 0, 330, 350)]
    public void Euler_angles_read_back_within_the_circle(float x, float y, float z, float readX, float readY)
    {
        Vector3 back = Rotations.ToEuler(Rotations.FromEuler(x, y, z));
        Assert.Equal(readX, back.X, 0.001f);
        Assert.Equal(readY, back.Y, 0.001f);
    }

    [Theory]
    [InlineData(0, 0, 2, 0, 1, 0)]
    [InlineData(1, 0, 0, 0, 1, 0)]
    [InlineData(1, 2, -3, 0, 1, 0)]
    [InlineData(1, 2, -3, 1, 0.2f, 0)]
    [InlineData(0, 5, 0, 0, 1, 0)]      // the hint is of no use
    [InlineData(0, 0, -1, 0, 0, 1)]
    public void A_look_rotation_faces_exactly_ahead_with_the_head_up(float x, float y, float z, float upX, float upY, float upZ)
    {
        Vector3 forward = new(x, y, z);
        Vector3 up = new(upX, upY, upZ);
        Quaternion rotation = Rotations.LookRotation(forward, up);
        Reference.Close(Vector3.Normalize(forward), Vector3.Transform(Vector3.UnitZ, rotation), 1e-5f);
        Vector3 right = Vector3.Transform(Vector3.UnitX, rotation);
        Assert.Equal(0, Vector3.Dot(right, up), 1e-5f);
        Assert.True(Vector3.Dot(Vector3.Transform(Vector3.UnitY, rotation), up) >= -1e-5f);
    }

    [Theory]
    [InlineData(1, 0, 0, 0, 1, 0, 90)]
    [InlineData(1, 2, 3, 2, 4, 6, 0)]
    [InlineData(0, 0, 1, 0, 0, -1, 180)]
    [InlineData(1, 0, 0, -1, 0, 0, 180)]
    [InlineData(0.3f, -2, 1, 4, 1, 0, 94.93f)]
    public void The_turn_between_two_directions_is_the_shortest(float ax, float ay, float az, float bx, float by, float bz, float degrees)
    {
        Vector3 a = new(ax, ay, az);
        Vector3 b = new(bx, by, bz);
        Quaternion turn = Rotations.FromTo(a, b);
        Reference.Close(Vector3.Normalize(b), Vector3.Transform(Vector3.Normalize(a), turn), 1e-5f);
        double exact = Math.Acos(Math.Clamp(Vector3.Dot(a, b) / Math.Sqrt((double)a.LengthSquared() * b.LengthSquared()), -1, 1)) * 180 / Math.PI;
        Assert.Equal(exact, Rotations.Angle(Quaternion.Identity, turn), 0.05);
        Assert.Equal(degrees, exact, 0.5);
    }

    [Fact]
    public void Blending_takes_the_short_way_and_stops_at_the_ends()
    {
        Quaternion from = Rotations.FromEuler(0, 350, 0);
        Quaternion to = Rotations.FromEuler(0, 30, 0);
        Reference.SameTurn(Rotations.FromEuler(0, 0, 0), Rotations.Slerp(from, to, 0.25f));
        Reference.SameTurn(Rotations.FromEuler(0, 0, 0), Rotations.Slerp(from, -to, 0.25f));
        Reference.SameTurn(to, Rotations.Slerp(from, to, 7));
        Reference.SameTurn(Rotations.FromEuler(0, 355, 0), Rotations.RotateTowards(from, to, 5));
        Reference.SameTurn(to, Rotations.RotateTowards(from, to, 50));
    }

    [Fact]
    public void What_has_no_direction_turns_nothing()
    {
        Assert.Equal(Quaternion.Identity, Rotations.Normalise(default));
        Assert.Equal(Quaternion.Identity, Rotations.AngleAxis(30, Vector3.Zero));
        Assert.Equal(Quaternion.Identity, Rotations.LookRotation(Vector3.Zero));
        Assert.Equal(Vector3.Zero, Rotations.ToEuler(default));
    }

    [Fact]
    public void A_tenth_of_a_thousandth_of_a_degree_is_still_an_angle() =>
        Assert.Equal(1e-4f, Rotations.Angle(Quaternion.Identity, Rotations.AngleAxis(1e-4f, Vector3.UnitY)), 1e-6f);
}
