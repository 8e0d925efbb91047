using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.World.Tests;

/// <summary>Between houses and walls a car either doesn't get in or gets out again.</summary>
public sealed class TownGapTests
{
    /// <summary>Metres from one looked at place to the next.</summary>
    private const float Step = 0.5f;

    [Theory]
    [InlineData("Amberwell")]
    [InlineData("Dustgate")]
    [InlineData("Windrest")]
    public void No_gap_of_a_town_is_as_wide_as_a_car(string name)
    {
        // Half the width of a car with its wheels, and of a gap that even the largest one leaves without touching a wall.
        const float car = 0.9f;
        const float roomy = 1.7f;

        // Metres that a bumper may reach into a corner.
        const float nook = 1.5f;
        Place town = WorldLand.Land.Places.Single(place => place.Name == name);
        Obstacles walls = new(WorldLand.Things.Where(thing => thing.Kind.Name is "House" or "Wall" or "Container" or "Tower" or "GateTower" or "Well" && Vector2.Distance(Vectors.OnMap(thing.Place), town.At) < town.Size * 1.5f).SelectMany(Footprints));
        int side = (int)(town.Size * 2.3f / Step);
        Vector2 At(int cell) => town.At + ((new Vector2(cell % side, cell / side) - new Vector2(side / 2f)) * Step);

        bool[] isRoomy = [.. Enumerable.Range(0, side * side).Select(cell => walls.IsClear(At(cell), At(cell), roomy))];
        Assert.True(isRoomy[0]);

        // From outside the town to wherever a car fits.
        bool[] isReached = new bool[side * side];
        Queue<int> open = new([0]);
        List<Vector2> traps = [];
        while (open.TryDequeue(out int cell))
        {
            if (!IsNearRoom(cell))
            {
                traps.Add(At(cell));
            }

            foreach (int next in (ReadOnlySpan<int>)[cell - 1, cell + 1, cell - side, cell + side])
            {
                if (next >= 0 && next < isReached.Length && Math.Abs((next % side) - (cell % side)) < 2 && !isReached[next] && walls.IsClear(At(next), At(next), car))
                {
                    isReached[next] = true;
                    open.Enqueue(next);
                }
            }
        }

        Assert.True(isReached.Count(static reached => reached) > side * side / 2);
        Assert.True(traps.Count == 0, $"{traps.Count} places, such as {string.Join(", ", traps.Where((place, i) => i == 0 || Vector2.Distance(place, traps[i - 1]) > 3).Take(8))}");

        bool IsNearRoom(int cell)
        {
            const int reach = (int)((roomy + nook) / Step);
            for (int i = 0; i < ((2 * reach) + 1) * ((2 * reach) + 1); i++)
            {
                int x = (cell % side) + (i % ((2 * reach) + 1)) - reach;
                int z = (cell / side) + (i / ((2 * reach) + 1)) - reach;
                if (x < 0 || z < 0 || x >= side || z >= side || isRoomy[(z * side) + x])
                {
                    return true;
                }
            }

            return false;
        }
    }

    private static IEnumerable<Obstacles.Footprint> Footprints(Thing thing)
    {
        Mesh mesh = Assets.Load<Mesh>($"meshes/{thing.Mesh}")!;
        Mesh walls = mesh.Coarser.Length > 0 ? mesh.Coarser[^1] : mesh;
        Matrix4 pose = Matrix4.Trs(thing.Place, Rotations.FromEuler(thing.Turn.X, thing.Turn.Y, thing.Turn.Z), thing.Scale);
        (float sine, float cosine) = MathF.SinCos(thing.Turn.Y * MathEx.DegreesToRadians);
        return (thing.Kind.Solid == SolidShape.Parts ? SolidParts.Of(walls) : [SolidParts.Largest(walls)]).Where(static box => box.Min.Y < 1)
            .Select(box => new Obstacles.Footprint(Vectors.OnMap(pose.Point(box.Centre)), new Vector2(cosine, -sine), Vectors.OnMap(box.Extents * thing.Scale)));
    }
}
