/*
 * Fills the desert scene in two passes whose order matters: Build makes the objects, then
 * MakeSolid gives the finished scene its colliders. Build starts with sun, air and ground,
 * scatters plants and stones, and puts up buttes and buildings through Stand. MakeSolid gets no
 * list from Build; it searches the scene for Scatter and MeshRenderer components and tells
 * scattered kinds apart by name.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.TestDrive;

/// <summary>Two kilometres of dunes with a road, plants, rocks and buildings.</summary>
public static class DesertWorld
{
    /// <summary>Smaller stones only shake a car.</summary>
    private const float SmallestSolid = 0.8f;

    /// <summary>Low in the east: the dunes throw long shadows.</summary>
    private static readonly Vector3 s_sunAngles = new(12, 118, 0);

    /// <summary>
    /// The light shines along its own z axis, so the way to the sun is that axis turned by the
    /// sun's angles and negated. Build hands the same angles to AddGround, so ground built ahead
    /// with this value agrees with the light.
    /// </summary>
    public static Vector3 ToSun => -Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(s_sunAngles.X, s_sunAngles.Y, s_sunAngles.Z));

    public static void Build(Land land)
    {
        AddGround(land, s_sunAngles);
        AddNature(land);
        AddButtes(land);
        AddBuildings(land);
    }

    /// <summary>The bare land under its sky.</summary>
    /// <returns>What draws the land.</returns>
    public static GroundRenderer AddGround(Land land, Vector3 sunAngles)
    {
        SceneObject sun = new("Sun");
        sun.AddComponent<Light>();
        sun.Transform.EulerAngles = sunAngles;
        new SceneObject("Air").AddComponent<Atmosphere>();
        new SceneObject("Grading").AddComponent<Volume>();
        GroundRenderer ground = new SceneObject("Ground").AddComponent<GroundRenderer>();
        ground.Land = land;
        return ground;
    }

    /// <summary>Gives large rocks, cacti, buildings and cliffs a shape that cars bump into.</summary>
    public static void MakeSolid()
    {
        foreach (Scatter things in SceneObject.FindComponents<Scatter>())
        {
            // These are the mesh names that Spread gives its objects; a kind renamed there but not
            // here loses its colliders. Grass, bushes, reeds and pebbles are skipped and stay
            // passable.
            bool isStone = things.Name.StartsWith("Boulder", StringComparison.Ordinal);
            if (!isStone && things.Name != "Cactus")
            {
                continue;
            }

            foreach ((Vector3 place, float scale) in things.Things.Where(static t => t.Scale > SmallestSolid))
            {
                SceneObject solid = new(things.Name) { Layer = Layers.Building };
                solid.Transform.Position = place;
                if (isStone)
                {
                    solid.AddComponent<SphereCollider>().Radius = scale * 0.4f;
                    continue;
                }

                CapsuleCollider trunk = solid.AddComponent<CapsuleCollider>();
                // The centre lies at half the height, so the capsule stands on its place: scale 1
                // gives a height of 3, centred 1.5 up.
                trunk.Radius = scale * 0.22f;
                trunk.Height = scale * 3;
                trunk.Centre = new Vector3(0, scale * 1.5f, 0);
            }
        }

        // Takes whatever has a MeshRenderer at this moment, so buttes and buildings must stand
        // already, and a second call would add a second set of colliders.
        foreach (MeshRenderer standing in SceneObject.FindComponents<MeshRenderer>())
        {
            standing.SceneObject.AddComponent<MeshCollider>().Mesh = standing.Mesh;
        }
    }

    private static void AddNature(Land land)
    {
        // name, material, number, metres beside the road (0: anywhere), scale, rarity, lean, reach
        Spread("DryGrass", "Plant", 9500, 130, 0.6f, 1.5f, 1, 5, 330);
        Spread("Bush", "Plant", 6000, 170, 0.6f, 1.6f, 1, 5, 330);
        Spread("Reed", "Plant", 4500, 110, 0.6f, 1.4f, 1, 5, 330);
        Spread("Cactus", "Cactus", 420, 190, 0.8f, 1.5f, 1, 2, 1100);
        Spread("Boulder1", "Rock", 900, 240, 0.10f, 2.4f, 7, 14, 900);
        Spread("Boulder2", "Rock", 420, 240, 0.12f, 2.6f, 6, 14, 900);
        Spread("Boulder3", "Rock", 160, 0, 1.2f, 6.5f, 4, 10, 2500);
        Spread("Pebble", "Rock", 9000, 60, 0.02f, 0.12f, 4, 30, 90);

        void Spread(string mesh, string material, int count, float roadside, float smallest, float largest, float rarity, float lean, float reach)
        {
            SceneObject place = new(mesh);
            // Inactive while its fields are filled, so that the scatter starts with all its
            // settings in the last step.
            place.SetActive(false);
            Scatter scatter = place.AddComponent<Scatter>();
            scatter.Land = land;
            scatter.Mesh = Assets.Load<Mesh>($"meshes/nature/{mesh}");
            scatter.Material = Assets.Load<Material>($"materials/{material}")!.Copy();
            scatter.Count = count;
            // The same on each start, 8 + 9500 = 9508 for DryGrass; a changed count therefore
            // changes the seed too.
            scatter.Seed = mesh.Length + count;
            scatter.Roadside = roadside;
            scatter.SmallestScale = smallest;
            scatter.LargestScale = largest;
            scatter.Rarity = rarity;
            scatter.Lean = lean;
            scatter.Reach = reach;
            scatter.RoadClearance = roadside > 100 ? 7.5f : 5.2f;
            scatter.Sunk = material == "Rock" ? -0.1f : 0.03f;
            scatter.CastsShadow = mesh != "Pebble";
            place.SetActive(true);
        }
    }

    private static void AddButtes(Land land)
    {
        ReadOnlySpan<(float X, float Z, float Width, float Height, int Kind)> buttes =
        [
            (-330, 900, 150, 150, 1), (-90, 1350, 190, 190, 2), (260, 1150, 120, 135, 3), (620, 1500, 260, 210, 1), (-800, 1500, 330, 230, 2), (-240, 560, 45, 62, 3),
            (210, 600, 38, 50, 2), (1100, 900, 220, 180, 3), (-1300, 600, 260, 190, 1), (-700, -900, 250, 190, 2), (500, -1100, 260, 200, 1), (1300, -300, 240, 170, 2),
        ];
        foreach ((float x, float z, float width, float height, int kind) in buttes)
        {
            // Sunk by 12 % of its height, 18 for a butte 150 high, so that its foot does not hang
            // free on a slope. Its x serves as the heading too, which turns equal meshes
            // differently: -330 faces as 30 does.
            SceneObject butte = Stand($"meshes/nature/Butte{kind}", "materials/Butte", new Vector3(x, land.HeightAt(x, z) - (height * 0.12f), z), x);
            butte.Transform.LocalScale = new Vector3(width, height, width);
        }
    }

    private static void AddBuildings(Land land)
    {
        PlaceByRoad(land, "FuelStop", 330, 24, 0);
        PlaceByRoad(land, "WaterTower", 362, 31, 20);
        for (float z = -900; z < 900; z += 46)
        {
            PlaceByRoad(land, "Pole", z, -11.5f, 0);
        }
    }

    private static void PlaceByRoad(Land land, string mesh, float z, float aside, float turn)
    {
        // Road points hold world x and z as X and Y. The direction runs from the point nearest z
        // to the one nearest z + 6; they must be two different points, as a zero vector has no
        // direction.
        Vector2 road = land.Roads.Lines[0].MinBy(p => MathF.Abs(p.Y - z));
        Vector2 next = land.Roads.Lines[0].MinBy(p => MathF.Abs(p.Y - z - 6));
        Vector2 along = Vector2.Normalize(next - road);
        // For a road towards +z, along is (0, 1) and the side vector (1, 0): the fuel stop's 24
        // goes towards +x, the poles' -11.5 to the other side.
        Vector2 at = road + (new Vector2(along.Y, -along.X) * aside);
        float heading = MathF.Atan2(along.X, along.Y) * MathEx.RadiansToDegrees;
        Stand($"meshes/building/{mesh}", "materials/Painted", new Vector3(at.X, land.SurfaceAt(at.X, at.Y), at.Y), heading + (mesh == "Pole" ? 0 : -90) + turn);
    }

    private static SceneObject Stand(string mesh, string material, Vector3 position, float heading)
    {
        SceneObject thing = new(mesh);
        thing.Transform.Position = position;
        thing.Transform.EulerAngles = new Vector3(0, heading, 0);
        MeshRenderer renderer = thing.AddComponent<MeshRenderer>();
        renderer.Mesh = Assets.Load<Mesh>(mesh);
        renderer.Material = Assets.Load<Material>(material);
        return thing;
    }
}
