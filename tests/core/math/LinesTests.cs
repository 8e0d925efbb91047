/*
 * Checks the geometry of lines and planes in ArtTool, its mapping of values between ranges, and
 * the small types that hold switches per axis. Rows of literals cover the special cases, such as
 * parallel lines, ranges without width and unset locks. The meeting point of two lines is checked
 * with seeded random coefficients, by putting the point back into both equations. The tests are
 * independent of each other.
 */
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Tests;

public class LinesTests
{
    /// <summary>
    /// Opposite vectors count as in line, and so does a zero vector with any partner. The fourth
    /// row passes only because of its wide limit of 0.5, as its vectors differ by about 17 degrees.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 2, 0, 0.001f, true)]
    [InlineData(1, 0, -1, 0, 0.001f, true)]
    [InlineData(1, 0, 0, 1, 0.001f, false)]
    [InlineData(1, 0, 1, 0.3f, 0.5f, true)]
    [InlineData(1, 0, 0, 0, 0.001f, true)]
    public void Vectors_lie_in_one_line(float ax, float ay, float bx, float by, float limit, bool isInLine) =>
        Assert.Equal(isInLine, ArtTool.Collineation(new Vector3(ax, ay, 0), new Vector3(bx, by, 0), limit));

    [Fact]
    public void Points_lie_in_one_line() =>
        Assert.True(ArtTool.Collineation(Vector3.Zero, Vector3.One, new Vector3(2, 2, 2.0001f)));

    [Fact]
    public void Lines_and_points_meet_planes()
    {
        Vector3 up = Vector3.UnitY;
        Assert.Equal(Vector3.Zero, ArtTool.PlanToLinePoint(new Vector3(0, 5, 0), -up, Vector3.Zero, up));
        // This line runs level above the plane and never meets it. The result is still a point,
        // not null: the start moved along the line by minus its height of 5. Callers cannot tell
        // this case from a real meeting.
        Assert.Equal(new Vector3(-5, 5, 0), ArtTool.PlanToLinePoint(new Vector3(0, 5, 0), Vector3.UnitX, Vector3.Zero, up));
        // The normal need not have unit length; up * 2 still drops the point onto the height 1.
        Assert.Equal(new Vector3(3, 1, 5), ArtTool.PointProjectionToPlan(new Vector3(3, 4, 5), up, up * 2));
        // A zero normal describes no plane, so the point comes back unchanged.
        Assert.Equal(Vector3.One, ArtTool.PointProjectionToPlan(Vector3.One, Vector3.Zero, Vector3.Zero));
    }

    [Fact]
    public void The_point_where_two_lines_meet_lies_on_both()
    {
        RandomSource random = new(11);
        for (int i = 0; i < 500; i++)
        {
            // Every third coefficient is 0: level and upright lines go ways of their own.
            float Next() => random.Range(0, 3) == 0 ? 0 : random.Range(1f, 5f) * (random.Range(0, 2) * 2 - 1);
            // X, Y and Z are the coefficients a, b and c of the line a * x + b * y + c = 0.
            Vector3 one = new(Next(), Next(), Next());
            Vector3 other = new(Next(), Next(), Next());
            float determinant = one.X * other.Y - one.Y * other.X;
            Vector2? point = ArtTool.TwoLinesIntersection(one, other);
            // Nearly parallel lines meet so far away that rounding would swamp the tolerance
            // below, so they are skipped. Only a determinant of exactly 0 has a firm rule: there
            // is no point.
            if (MathF.Abs(determinant) < 0.1f)
            {
                Assert.True(determinant != 0 || point is null);
                continue;
            }

            Assert.Equal(0, one.X * point!.Value.X + one.Y * point.Value.Y + one.Z, 0.01f);
            Assert.Equal(0, other.X * point.Value.X + other.Y * point.Value.Y + other.Z, 0.01f);
        }
    }

    [Fact]
    public void An_exchange_loses_nothing()
    {
        (float big, float small) = (1e20f, 1);
        // Swapping by adding and subtracting would fail here, since 1e20f + 1 is 1e20f and the 1
        // would be lost.
        ArtTool.ExchangeTwoNum(ref big, ref small);
        Assert.Equal((1, 1e20f), (big, small));
    }

    /// <summary>
    /// The share of the way through the domain decides which lock applies, so a falling domain
    /// works too: -5 in 10 to 0 has the share 1.5 and is held at the end. In a domain without
    /// width, a value beyond it gives the end (3 gives 10), and a value on it gives the middle (2
    /// gives 5).
    /// </summary>
    [Theory]
    [InlineData(15, 0, 10, 0, 100, false, false, 150)]
    [InlineData(15, 0, 10, 0, 100, false, true, 100)]
    [InlineData(-5, 10, 0, 0, 1, true, true, 1)]      // a falling domain
    [InlineData(12, 10, 0, 0, 1, true, false, 0)]
    [InlineData(3, 2, 2, 0, 10, true, true, 10)]
    [InlineData(2, 2, 2, 0, 10, true, true, 5)]
    [InlineData(7, 0, 1, 4, 4, false, false, 4)]
    public void Values_are_mapped_and_held_at_locked_ends(
        float value, float from, float to, float low, float high, bool lockStart, bool lockEnd, float mapped) =>
        Assert.Equal(mapped, ArtTool.MappingValue(value, new Vector2(from, to), new Vector2(low, high), new Vector2Bool(lockStart, lockEnd)), 1e-4f);

    /// <summary>
    /// A lock has three states beyond its end: true holds the value at the end, false carries the
    /// line on (-1 gives -10), and null yields no value. In the domain 3 to 3 there is no slope to
    /// carry on, so 2 with an open start gives the middle, 50.
    /// </summary>
    [Theory]
    [InlineData(5, 0, 10, null, null, 50f)]
    [InlineData(-1, 0, 10, null, true, null)]
    [InlineData(-1, 0, 10, true, null, 0f)]
    [InlineData(-1, 0, 10, false, null, -10f)]
    [InlineData(11, 0, 10, true, null, null)]
    [InlineData(3, 3, 3, null, null, 50f)]
    [InlineData(2, 3, 3, true, null, 0f)]
    [InlineData(2, 3, 3, false, null, 50f)]
    [InlineData(2, 3, 3, null, true, null)]
    public void Beyond_an_unset_lock_there_is_no_value(float value, float from, float to, bool? lockStart, bool? lockEnd, float? mapped)
    {
        Vector2BoolNull locks = new(lockStart, lockEnd);
        Assert.Equal(mapped, ArtTool.MappingValueNull(value, new Vector2(from, to), new Vector2(0, 100), locks));
        Vector2? point = ArtTool.MappingValueNull(value, new Vector2(from, to), (new Vector2(0, 1), new Vector2(100, 1)), locks);
        // Both forms must agree: the point has the mapped number as its x, and is null when the
        // number is.
        Assert.Equal(mapped is { } x ? new Vector2(x, 1) : null, point);
    }

    [Fact]
    public void A_blend_is_undone()
    {
        // Finds the start that a blend came from: from 0 towards 10 by half gives 5. At share 1
        // the start leaves no trace in the blend, so the first argument is returned instead of
        // dividing by 0.
        Assert.Equal(0, ArtTool.ReverseReductionLerp(5, 10, 0.5f));
        Assert.Equal(5, ArtTool.ReverseReductionLerp(5, 10, 1));
    }

    [Fact]
    public void Switches_for_axes_convert_by_dropping_and_filling()
    {
        // Going down to two axes drops the last two switches; going back up fills them with false.
        Vector2Bool two = new Vector4Bool(true, true, true, true);
        Assert.True(new Vector4Bool(true, true, false, false) == (Vector4Bool)two);
        Assert.Equal("(True, False, True)", new Vector3Bool(true, false, true).ToString());
    }
}
