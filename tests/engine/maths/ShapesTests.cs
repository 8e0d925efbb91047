using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Tests.Maths;

public class ShapesTests
{
    private readonly RandomSource _random = new(7);

    [Theory]
    [InlineData(0, 0, 1, 1, 0, 0, 90)]
    [InlineData(1, 0, 0, 0, 0, 1, -90)]
    [InlineData(0, 0, 1, 0, 0, -1, 180)]
    [InlineData(0, 0, 0, 1, 0, 0, 0)]
    public void Signed_angles_follow_a_turn_about_the_axis(float ax, float ay, float az, float bx, float by, float bz, float degrees) =>
        Assert.Equal(degrees, Vectors.SignedAngle(new Vector3(ax, ay, az), new Vector3(bx, by, bz), Vector3.UnitY), 1e-3f);

    [Fact]
    public void Vectors_know_when_they_have_no_direction()
    {
        Assert.Equal(Vector3.Zero, Vectors.Normalise(new Vector3(0, 1e-5f, 0)));
        Assert.Equal(Vector3.UnitY, Vectors.Normalise(new Vector3(0, 2e-5f, 0)));
        Assert.Equal("(1.00, -2.50, 3000.13)", Vectors.ToText(new Vector3(1, -2.5f, 3000.126f)));
        Assert.Equal(new Vector3(0, 0, 4), Vectors.ProjectOnPlane(new Vector3(0, 3, 4), Vector3.UnitY * 9));
        Assert.Equal(new Vector3(0, 3, 4), Vectors.ProjectOnPlane(new Vector3(0, 3, 4), Vector3.Zero));
        Assert.Equal(new Vector3(0, 6, 8), Vectors.ClampMagnitude(new Vector3(0, 30, 40), 10));
        Assert.Equal(new Vector3(1, 0, 0), Vectors.MoveTowards(Vector3.Zero, new Vector3(4, 0, 0), 1));
    }

    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(3, 3, true)]
    [InlineData(1, 3, false)]  // in the notch
    [InlineData(5, 1, false)]
    [InlineData(-1, 2, false)] // level with a corner
    public void A_hook_shaped_area_holds_what_is_inside(float x, float y, bool isInside) =>
        Assert.Equal(isInside, Vectors.IsInPolygon(new Vector2(x, y), [new(0, 0), new(4, 0), new(4, 4), new(2, 4), new(2, 2), new(0, 2)]));

    [Fact]
    public void A_matrix_scales_then_turns_then_moves_and_can_be_undone()
    {
        Vector3 euler = new(20, 130, -40);
        Matrix4 matrix = Matrix4.Trs(new Vector3(1, 2, 3), Rotations.FromEuler(euler), new Vector3(2, 3, -4));
        Vector3 point = new(0.5f, -1, 2);
        Vector3 expected = Reference.Turn(euler, point * new Vector3(2, 3, -4)) + new Vector3(1, 2, 3);
        Reference.Close(expected, matrix.Point(point));
        Reference.Close(expected - new Vector3(1, 2, 3), matrix.Vector(point));
        Reference.Close(point, matrix.Inverse.Point(expected));
        Reference.Close(new Vector3(2, 4, 6), (Matrix4.Scale(new Vector3(2)) * Matrix4.Translate(new Vector3(1, 2, 3))).Point(Vector3.Zero));
        Assert.Equal(3, matrix[2, 3]);
        Assert.Equal(expected, Vector3.Transform(point, matrix.ToNumerics()), (a, b) => Vector3.Distance(a, b) < 1e-4f);
        Assert.Equal(default, Matrix4.Scale(new Vector3(1, 1, 0)).Inverse);
    }

    [Fact]
    public void A_turned_box_fits_in_its_world_box_and_touches_it()
    {
        Bounds box = new(new Vector3(1, 2, 3), new Vector3(1, 0.5f, 2));
        Matrix4 matrix = Matrix4.Trs(new Vector3(5, 0, 0), Rotations.FromEuler(30, 60, 10), new Vector3(1, -2, 1));
        Bounds expected = new(matrix.Point(box.Min), Vector3.Zero);
        for (int corner = 1; corner < 8; corner++)
        {
            Vector3 side = new((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            expected = expected.Including(matrix.Point(box.Centre + side * box.Extents));
        }

        Bounds world = box.Transformed(matrix);
        Reference.Close(expected.Min, world.Min);
        Reference.Close(expected.Max, world.Max);
    }

    [Fact]
    public void Boxes_that_touch_overlap_and_rectangles_do_not()
    {
        Bounds box = new(Vector3.Zero, Vector3.One);
        Assert.True(box.Overlaps(new Bounds(new Vector3(2, 0, 0), Vector3.One)));
        Assert.False(box.Overlaps(new Bounds(new Vector3(2.01f, 0, 0), Vector3.One)));
        Assert.True(box.Contains(Vector3.One));
        Assert.Equal(5, box.SquaredDistance(new Vector3(3, 0, -2)));
        Assert.Equal(0, box.SquaredDistance(new Vector3(0.5f, 0, -1)));
        Assert.Equal(new Bounds(new Vector3(1, 0, 0), new Vector3(2, 1, 1)), Bounds.Union(box, new Bounds(new Vector3(2, 0, 0), Vector3.One)));

        Rect rect = new(0, 0, 10, 5);
        Assert.False(rect.Overlaps(new Rect(10, 0, 5, 5)));
        Assert.True(rect.Overlaps(new Rect(9.9f, 4.9f, 5, 5)));
        Assert.True(rect.Contains(Vector2.Zero));
        Assert.False(rect.Contains(new Vector2(10, 1)));
    }

    [Theory]
    [InlineData(-5, 0, 0, 1, 0, 0, 4f)]
    [InlineData(-5, 0, 0, 2, 0, 0, 2f)]      // the distance counts in lengths of the direction
    [InlineData(-5, 1, 0, 1, 0, 0, 4f)]      // along a face
    [InlineData(-5, 1.1f, 0, 1, 0, 0, null)]
    [InlineData(5, 0, 0, 1, 0, 0, null)]     // behind
    [InlineData(0, 0, 0, 0, 1, 0, -1f)]      // from inside
    public void Rays_meet_boxes(float x, float y, float z, float dx, float dy, float dz, float? distance)
    {
        bool isHit = new Bounds(Vector3.Zero, Vector3.One).IsHitByRay(new Vector3(x, y, z), new Vector3(dx, dy, dz), out float found);
        Assert.Equal(distance, isHit ? found : null);
    }

    [Fact]
    public void A_frustum_sees_what_lands_in_the_picture()
    {
        Vector3 position = new(3, 4, 5);
        Quaternion rotation = Rotations.FromEuler(10, 200, 5);
        Frustum fromPose = Frustum.FromPose(position, rotation, 60, 1.5f, 0.5f, 100);
        Frustum fromMatrix = Frustum.FromViewProjection(Projections.View(position, rotation) * Projections.Perspective(60, 1.5f, 0.5f, 100));
        int seen = 0;
        for (int i = 0; i < 2000; i++)
        {
            // Plain trigonometry in the camera's own space tells what is in the picture.
            Vector3 local = _random.InUnitSphere() * 120;
            double halfHeight = local.Z * Math.Tan(Math.PI / 6);
            bool isSeen = local.Z is > 0.5f and < 100 && Math.Abs(local.Y) < halfHeight && Math.Abs(local.X) < halfHeight * 1.5;
            Bounds point = new(position + Vector3.Transform(local, rotation), Vector3.Zero);
            Assert.Equal(isSeen, fromPose.Sees(point));
            Assert.Equal(isSeen, fromMatrix.Sees(point));
            seen += isSeen ? 1 : 0;
        }

        Assert.InRange(seen, 50, 500);
        Assert.True(fromPose.Sees(new Bounds(position, Vector3.One)));
    }

    [Theory]
    [InlineData("#FF8000", 255, 128, 0, 255)]
    [InlineData("#ff800040", 255, 128, 0, 64)]
    [InlineData("FF8000", 255, 128, 0, 255)]
    [InlineData("#FF80", 255, 255, 255, 255)]
    [InlineData("red-ish", 255, 255, 255, 255)]
    [InlineData("", 255, 255, 255, 255)]
    [InlineData("#FF80001122", 255, 255, 255, 255)]
    public void Colours_are_read_from_text(string text, byte r, byte g, byte b, byte a)
    {
        Colour colour = Colour.Parse(text);
        Assert.Equal((uint)(r | g << 8 | b << 16 | a << 24), colour.ToBytes());
        Assert.Equal(colour, Colour.Parse(colour.ToString()));
    }

    [Fact]
    public void Chance_is_fair_and_repeats_with_its_seed()
    {
        Vector2 sum = default;
        int inner = 0;
        for (int i = 0; i < 10_000; i++)
        {
            Vector2 point = _random.InUnitCircle();
            Assert.InRange(point.Length(), 0, 1.00001f);
            sum += point;
            inner += point.Length() < 0.5f ? 1 : 0;
            Assert.Equal(1, _random.OnUnitSphere().Length(), 1e-5f);
            Assert.InRange(_random.Range(3, 5), 3, 4);
        }

        Assert.InRange(inner, 2300, 2700);  // a quarter of the area
        Assert.InRange(sum.Length(), 0, 300);
        Assert.Equal(new RandomSource(5).Value, new RandomSource(5).Value);
    }
}
