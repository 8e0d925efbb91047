/*
 * Checks ArtTool's movement along arcs on a sphere, given by a centre, a radius and two
 * directions. The plain slide takes the short arc, while the free forms let a direction choose the
 * way round. Random slides must keep their radius and cover angles in proportion to their share.
 * Where the ends lie in one line with the centre no arc is defined, and the methods differ there
 * between null and a detour.
 */
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Tests;

public class SlidesTests
{
    private static readonly Vector3 s_x = Vector3.UnitX;
    private static readonly Vector3 s_y = Vector3.UnitY;

    /// <summary>
    /// Only the directions count, so the length 7 is ignored. A share of 0.25 of the quarter circle
    /// is 22.5 degrees: 2 * cos gives 1.848 and 2 * sin gives 0.765. Shares wrap, so 1.25 and -0.75
    /// equal 0.25, but the whole number 3 means the end and not the start.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 1.4142135f, 1.4142135f)]
    [InlineData(0.25f, 1.847759f, 0.7653669f)]
    [InlineData(1.25f, 1.847759f, 0.7653669f)]   // beyond the end it starts again
    [InlineData(-0.75f, 1.847759f, 0.7653669f)]
    [InlineData(0.75f, 0.7653669f, 1.847759f)]
    [InlineData(0, 2, 0)]
    [InlineData(3, 0, 2)]
    public void A_slide_covers_its_share_of_the_arc(float share, float x, float y) =>
        Near.Points(new Vector3(x, y, 0), ArtTool.SphericalSurfaceSlide(Vector3.Zero, 2, s_x, s_y * 7, share));

    [Fact]
    public void Slides_stay_on_the_sphere_and_keep_their_pace()
    {
        RandomSource random = new(3);
        for (int i = 0; i < 200; i++)
        {
            Vector3 centre = random.InUnitSphere() * 50;
            Vector3 from = random.OnUnitSphere();
            Vector3 to = random.OnUnitSphere();
            float share = random.Value;
            // The null check is left to the "!" because random directions practically never fall
            // in one line.
            Vector3 arm = ArtTool.SphericalSurfaceSlide(centre, 3, from, to, share)!.Value - centre;
            Assert.Equal(3, arm.Length(), 1e-3f);
            // The angles to both ends are checked, because a point off the arc could match one of
            // them alone.
            Assert.Equal(share * Vectors.Angle(from, to), Vectors.Angle(from, arm), 0.1f);
            Assert.Equal((1 - share) * Vectors.Angle(from, to), Vectors.Angle(to, arm), 0.1f);

            Vector3 free = ArtTool.SLerp_FreeDir(from, to, share, 3, centre, random.OnUnitSphere(), true);
            Assert.Equal(3, Vector3.Distance(centre, free), 0.01f);
        }
    }

    [Fact]
    public void Ends_in_one_line_with_the_centre_leave_no_way_or_a_detour()
    {
        Assert.Null(ArtTool.SphericalSurfaceSlide(Vector3.Zero, 1, s_x, -s_x, 0.3f));
        // The hint lies along the ends and cannot choose a plane, yet the free form still returns
        // a point at the full radius.
        Assert.Equal(3, ArtTool.SLerp_FreeDir(s_x, -s_x, 0.5f, 3, Vector3.Zero, s_x, false).Length(), 1e-3f);
        Assert.Null(ArtTool.SphericalSurfaceSlide(Vector3.Zero, 1, s_x, s_x * 3, 0.3f));
        // A negative radius gives the centre itself.
        Assert.Equal(s_y, ArtTool.SphericalSurfaceSlide(s_y, -1, s_x, s_y, 0.3f));
        // The first hint is zero, so the second chooses the side: a quarter of the half circle is
        // 45 degrees, here towards -Z.
        Near.Points(new Vector3(0.70710677f, 0, -0.70710677f), ArtTool.SLerp(s_x, -s_x, 0.25f, 1, Vector3.Zero, Vector3.Zero, Vector3.UnitZ));
        Near.Points(s_x, ArtTool.SLerp(s_x, s_x, 0.5f, 1, Vector3.Zero, Vector3.Zero, Vector3.Zero));

        // Neither hint is of use here, and still the way leads over the sphere to the other side.
        Vector3 half = ArtTool.SLerp(s_x, -s_x, 0.5f, 1, Vector3.Zero, s_x, s_x);
        // The comparer adds up both differences, so length and angle together must stay within
        // 0.01.
        Assert.Equal((1, 90), (half.Length(), Vectors.Angle(s_x, half)), (a, b) => Math.Abs(a.Item1 - b.Item1) + Math.Abs(a.Item2 - b.Item2) < 0.01);
    }

    /// <summary>
    /// Direction up takes the short 90 degrees from X to Y, and its opposite the remaining 270.
    /// Half of those is 135 degrees backwards, which ends at (-0.707, -0.707). The short form gives
    /// 90 either way.
    /// </summary>
    [Theory]
    [InlineData(1, 90, 90, 0.70710677f)]
    [InlineData(-1, 270, 90, -0.70710677f)]
    public void The_direction_decides_which_way_round(float up, float arc, float shortArc, float halfWay)
    {
        Vector3 direction = new(0, up, 0);
        Assert.Equal(arc, ArtTool.SectionalCircleRadian(s_x, s_y, direction), 1e-3f);
        Assert.Equal(shortArc, ArtTool.SectionalCircleRadian_GetShort(s_x, s_y, direction), 1e-3f);
        Near.Points(new Vector3(halfWay, halfWay, 0), ArtTool.SphericalSurfaceSlide_FreeDir(Vector3.Zero, 1, s_x, s_y, direction, 0.5f));
        Near.Points(new Vector3(halfWay, halfWay, 0), ArtTool.SLerp_FreeDir(s_x, s_y, 0.5f, 1, Vector3.Zero, direction, true));
        // With false as the last argument the direction no longer chooses, and both rows take the
        // short way.
        Near.Points(new Vector3(0.70710677f, 0.70710677f, 0), ArtTool.SLerp_FreeDir(s_x, s_y, 0.5f, 1, Vector3.Zero, direction, false));
    }

    [Fact]
    public void Ends_next_to_each_other_are_one()
    {
        // This direction stands square to the bisector of X and Y, so it favours neither way
        // round, and the arc is 0.
        Assert.Equal(0, ArtTool.SectionalCircleRadian(s_x, s_y, s_y - s_x));
        Vector3 close = new(1, 0.00005f, 0);
        // The ends are 0.00005 apart, and the result is the end itself. The true middle would be
        // off by 0.000025, which the tolerance of 1e-6 would reject.
        Near.Points(close, ArtTool.SphericalSurfaceSlide_FreeDir(Vector3.Zero, 1, s_x, close, Vector3.UnitZ, 0.5f), 1e-6f);
    }
}
