/*
 * Checks how ArtTool measures a bend from two chords, each given by two points on the path, and
 * how it drops a perpendicular onto a line. The centre lies where the chords' perpendicular
 * bisectors meet, and the two radii follow from it. Degenerate chords report a symbol instead of a
 * centre, which the radius methods turn into 0 or float.MaxValue.
 */
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Tests;

public class RadiiTests
{
    private static readonly Vector3 s_a = new(10, 0, 0);
    private static readonly Vector3 s_b = new(0, 0, 10);

    [Fact]
    public void Two_chords_tell_the_centre_and_the_radii_of_a_bend()
    {
        (Vector3? centre, SpecificSymbol symbol) = ArtTool.UnknowHowToNamed(s_a, s_b, s_b, -s_a);
        Near.Points(Vector3.Zero, centre);
        Assert.Equal(SpecificSymbol.Default, symbol);
        Assert.Equal(10, ArtTool.MaximumRadius(s_a, s_b, s_b, -s_a), 1e-3f);
        // The smaller radius reaches only to the middle of a chord: (5, 0, 5) is sqrt(50), about
        // 7.07, from the centre, while the ends are 10 away.
        Assert.Equal(MathF.Sqrt(50), ArtTool.MinimumRadius(s_a, s_b, s_b, -s_a), 1e-3f);
    }

    [Fact]
    public void A_car_that_stands_or_drives_straight_has_no_bend()
    {
        // The first chord has no length, as for a car that stands; the radius is then 0.
        Assert.Equal((null, SpecificSymbol.KEpsilon), ArtTool.UnknowHowToNamed(s_a, s_a, s_a, s_b));
        Assert.Equal(0, ArtTool.MaximumRadius(s_a, s_a, s_a, s_b));
        // s_b + s_b - s_a continues the first chord in a straight line, so the bisectors never
        // meet and the radius is float.MaxValue.
        Assert.Equal((null, SpecificSymbol.Infinity), ArtTool.UnknowHowToNamed(s_a, s_b, s_b, s_b + s_b - s_a));
        Assert.Equal(float.MaxValue, ArtTool.MinimumRadius(s_a, s_b, s_b, s_b + s_b - s_a));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(15_000)]  // metres from the world's origin
    public void A_bend_is_found_anywhere_in_the_world(float away)
    {
        RandomSource random = new(9);
        for (int i = 0; i < 100; i++)
        {
            float radius = random.Range(8f, 60f);
            Quaternion slope = Rotations.FromEuler(random.Range(-20f, 20f), random.Range(0f, 360f), 0);
            Vector3 centre = new(away, 20, -away);
            Vector3 At(float degrees) => centre + Vector3.Transform(new Vector3(degrees.SinD(), 0, degrees.CosD()) * radius, slope);

            float measured = ArtTool.MaximumRadius(At(0), At(20), At(25), At(50));
            // At 15,000 m, neighbouring single-precision numbers lie about 1 mm apart, which
            // disturbs the short chords; hence 5 percent there and 5 cm near the origin.
            Assert.Equal(radius, measured, away > 0 ? radius * 0.05f : 0.05f);
        }
    }

    [Fact]
    public void A_perpendicular_needs_a_line_and_a_point_beside_it()
    {
        Assert.Equal(new Vector3(3, 0, 0), ArtTool.PointToLineVertical(new Vector3(3, 4, 0), Vector3.Zero, Vector3.UnitX));
        Assert.Null(ArtTool.PointToLineVertical(new Vector3(3, 4, 0), Vector3.One, Vector3.One));
        // A point on the line has no perpendicular of any length, so it gives null, as does a line
        // whose two points coincide.
        Assert.Null(ArtTool.PointToLineVertical(new Vector3(3, 0, 0), Vector3.Zero, Vector3.UnitX));
    }
}
