using System.Numerics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Terrain;

namespace Tovan.Engine.Tests;

public class GroundTests
{
    private readonly Land _land = new(new RoadNet([[new(0, -400), new(0, 0), new(0, 400)]]));

    [Theory]
    [InlineData(3, 100, 3)] // right of the road, seen along it
    [InlineData(-20, -50, -20)]
    [InlineData(300, 0, 1000)] // out of reach
    public void The_nearest_road_tells_side_and_distance(float x, float z, float across)
    {
        RoadPoint road = _land.Roads.Nearest(x, z);
        Assert.Equal(across, road.Across, 0.01f);
        Assert.True(across > 900 || MathF.Abs(road.Along - (z + 400)) < 1);
    }

    [Fact]
    public void Roads_are_level_and_dunes_are_not()
    {
        float steepestOnRoad = 0;
        float steepestBeside = 0;
        for (float z = -300; z < 300; z += 3)
        {
            steepestOnRoad = MathF.Max(steepestOnRoad, 1 - _land.NormalAt(2, z).Y);
            steepestBeside = MathF.Max(steepestBeside, 1 - _land.NormalAt(150, z).Y);
        }

        Assert.True(steepestOnRoad < 0.01f);
        Assert.True(steepestBeside > 0.02f);
    }

    [Theory]
    [InlineData(20, 0.5f)] // behind the house
    [InlineData(-20, 1)] // on its sunny side
    [InlineData(60, 1)] // farther than its shadow reaches
    public void The_ground_keeps_a_house_shadow_away_from_the_sun(float metresBehind, float mostSun)
    {
        Vector2 house = new(80, 80);
        float height = _land.HeightAt(house.X, house.Y);
        ShadeCaster walls = new(house, Vector2.UnitY, new(6, 6), height - 20, height + 12, IsPillar: false);
        PageTables tables = new();
        HeightPage page = At(0, 0);
        tables.Build(_land, page, Vector3.Normalize(new Vector3(-1, 0.4f, 0)), [walls]);

        float step = page.Metres / (PageTables.Side - 1);
        int at = ((int)(house.Y / step) * PageTables.Side) + (int)((house.X + metresBehind) / step);
        float sun = (float)tables.Roads[(at * 4) + 3];
        Assert.True(mostSun < 1 ? sun < mostSun : sun == 1, $"{sun}");
    }

    [Theory]
    [InlineData(7, 0)] // a car behind the house
    [InlineData(-7, 1)] // on its sunny side
    [InlineData(0, 1)] // the house itself
    [InlineData(17.7f, 0.5f)] // half out of the shadow
    [InlineData(60, 1)]
    public void Small_things_know_whether_they_stand_in_a_shadow(float metresBehind, float expected)
    {
        Vector2 house = new(80, 80);
        float ground = _land.HeightAt(house.X, house.Y);
        _land.ShadeCasters = [new(house, Vector2.UnitY, new(6, 6), ground - 5, ground + 5, IsPillar: false)];
        ShadeField shades = _land.ShadesFor(Vector3.Normalize(new Vector3(-1, 0.4f, 0)));
        Assert.Equal(expected, shades.SunPast(new Vector3(house.X + metresBehind, ground + 0.5f, house.Y), 2));
    }

    [Fact]
    public void A_scene_that_waits_behind_another_takes_no_ground_away()
    {
        FrameLoop.Reset();
        GroundRenderer hall = new SceneObject("Hall").AddComponent<GroundRenderer>();
        SceneObject garage = new("Garage", typeof(GroundRenderer));
        garage.SetActive(false);
        Assert.Same(hall, GroundRenderer.Current);
        hall.Enabled = false;
        Assert.Null(GroundRenderer.Current);
    }

    [Fact]
    public void Wheels_and_eyes_meet_the_same_triangles()
    {
        // As the collision tiles have it: corners from the true height, cut from lower right to upper left.
        for (int i = 0; i < 200; i++)
        {
            float x = (i * 7.31f) - 600;
            float z = (i * 3.77f) + 50;
            float column = MathF.Floor(x / 5) * 5;
            float row = MathF.Floor(z / 5) * 5;
            float u = (x - column) / 5;
            float v = (z - row) / 5;
            float right = _land.HeightAt(column + 5, row);
            float far = _land.HeightAt(column, row + 5);
            float third = u + v <= 1 ? _land.HeightAt(column, row) : _land.HeightAt(column + 5, row + 5);
            float expected = u + v <= 1 ? third + ((right - third) * u) + ((far - third) * v) : third + ((far - third) * (1 - u)) + ((right - third) * (1 - v));
            Assert.Equal(expected, _land.SurfaceAt(x, z), 0.01f);
        }
    }

    [Fact]
    public void Where_a_street_leaves_a_wider_road_lines_neither_jump_nor_cross()
    {
        List<RoadLine> lines = RoadNet.LayAll([new Road { Through = [new(-200, 70), new(300, 90)] }, new Road { Through = [new(80, 79), new(100, 300)], HalfWidth = 3.6f }]);
        Relief relief = new([], [], lines, 0);
        PageTables tables = new();
        HeightPage page = At(0, 0);
        tables.Build(new Land(new RoadNet(lines, relief), relief), page, Vector3.UnitY, []);
        float step = page.Metres / (PageTables.Side - 1);
        for (int row = 0; row < PageTables.Side; row++)
        {
            for (int column = 1; column < PageTables.Side; column++)
            {
                int at = ((row * PageTables.Side) + column) * 4;
                Assert.InRange((float)tables.Roads[at + 2] - (float)tables.Roads[at - 2], -1.5f * step, 1.5f * step);
                bool isAtCrossing = Vector2.Distance(new(column * step, row * step), new(80, 81)) < 1.5f;
                Assert.False(isAtCrossing && tables.Roads[at + 1] > Half.Zero);
            }
        }
    }

    [Theory]
    [InlineData(311.3f, -77.2f, 9, 12, 0.7f)] // a truck's shadow in the dunes
    [InlineData(-4000.5f, 3999.9f, 3, 5, -2)] // far out, where floats are coarse
    [InlineData(100, 50, 5, 5, 0)] // just one cell
    public void No_ground_rises_through_what_is_laid_on_it(float x, float z, float width, float length, float turn)
    {
        Vector2 along = new(MathF.Sin(turn), MathF.Cos(turn));
        Vector2 At(float u, float v) => new Vector2(x, z) + (u * width * new Vector2(along.Y, -along.X)) + (v * length * along);
        LandCut cut = new();
        cut.LayOnLand(_land, [At(0, 0), At(0, 1), At(1, 1), At(1, 0)]);
        for (float u = 0.03f; u < 1; u += 0.067f)
        {
            for (float v = 0.03f; v < 1; v += 0.071f)
            {
                Vector2 place = At(u, v);
                Assert.Equal(_land.SurfaceAt(place.X, place.Y), HeightOf(cut, place - new Vector2(cut.Origin.X, cut.Origin.Z)), 0.005f);
            }
        }
    }

    private static float HeightOf(LandCut cut, Vector2 place)
    {
        const float border = -1e-4f;
        for (int i = 0; i < cut.Indices.Length; i += 3)
        {
            Vector3 a = cut.Points[(int)cut.Indices[i]], b = cut.Points[(int)cut.Indices[i + 1]], c = cut.Points[(int)cut.Indices[i + 2]];
            float all = Turn(a, b, c.X, c.Z), first = Turn(b, c, place.X, place.Y) / all, second = Turn(c, a, place.X, place.Y) / all;
            if (MathF.Abs(all) > 1e-5f && first > border && second > border && first + second < 1 - border)
            {
                return cut.Origin.Y + (first * a.Y) + (second * b.Y) + ((1 - first - second) * c.Y);
            }
        }

        return float.NaN;   // a hole
    }

    private static float Turn(Vector3 a, Vector3 b, float x, float z) => ((b.X - a.X) * (z - a.Z)) - ((b.Z - a.Z) * (x - a.X));

    [Fact]
    public void The_sun_is_hidden_behind_a_dune_and_free_from_above()
    {
        Vector3 low = Vector3.Normalize(new Vector3(-1, 0.1f, -0.5f));
        int shaded = 0;
        for (float x = 100; x < 600; x += 5)
        {
            Vector3 point = new(x, _land.HeightAt(x, 0), 0);
            shaded += _land.SunReach(point, low) < 0.5f ? 1 : 0;
            Assert.Equal(1, _land.SunReach(point + new Vector3(0, 300, 0), low));
        }

        Assert.InRange(shaded, 5, 95);
    }

    [Theory]
    [InlineData(-0.6f, 0.5f)]
    [InlineData(0.7f, -0.2f)]
    public void The_shade_of_dunes_lies_where_their_true_heights_throw_it(float east, float north)
    {
        const int side = PageTables.Side;
        Vector3 toSun = Vector3.Normalize(new Vector3(east, 0.25f, north));
        PageTables tables = new();
        HeightPage page = At(160, -160);
        tables.Build(_land, page, toSun, []);
        float step = page.Metres / (side - 1);
        float off = 0;
        int places = 0;
        for (int row = 0; row < side; row += 4)
        {
            for (int column = 0; column < side; column += 4, places++)
            {
                (float x, float z) = (page.West + (column * step), page.South + (row * step));
                off += MathF.Abs(_land.SunReach(new Vector3(x, _land.HeightAt(x, z), z), toSun) - (float)tables.Surface[(((row * side) + column) * 4) + 2]);
            }
        }

        Assert.InRange(off / places, 0, 0.01f);
    }

    /// <summary>The smallest page whose corner lies there.</summary>
    private static HeightPage At(float x, float z) =>
        new() { Size = PageTables.Cells, X = (int)((x - HeightPages.Corner) / Land.CellSize), Y = (int)((z - HeightPages.Corner) / Land.CellSize) };
}
