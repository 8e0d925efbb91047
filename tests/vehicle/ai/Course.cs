using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>A closed course of three kilometres: long straights, a chicane, a hairpin, a ramp to jump from and a gate hardly wider than a car.</summary>
internal static class Course
{
    private static readonly Vector2[] s_knots =
    [
        new(0, 0), new(0, 150), new(0, 300), new(0, 450), new(40, 540), new(130, 570), new(220, 530), new(260, 440), new(300, 350), new(390, 320), new(480, 350), new(520, 440),
        new(560, 530), new(650, 560), new(730, 510), new(750, 420), new(750, 280), new(750, 130), new(720, 60), new(660, 50), new(630, 100), new(615, 170), new(560, 200),
        new(500, 170), new(480, 90), new(480, -20), new(440, -110), new(350, -140), new(200, -140), new(90, -130), new(20, -80),
    ];

    public static readonly Vector2 Ramp = new(750, 330);
    public static readonly Vector2 Gate = new(480, 35);

    /// <summary>So many times round, from the first point.</summary>
    public static List<Vector3> Way(int rounds)
    {
        List<Vector3> way = [];
        for (int i = 0; i < rounds; i++)
        {
            way.AddRange(s_knots.Select(static k => Vectors.FromMap(k)));
        }

        // A pit beside the course: whoever comes by his goal has arrived.
        way.Add(new Vector3(-40, 0, -40));
        return way;
    }

    public static void Build(Func<SceneObject> addGround)
    {
        for (float x = -GroundHeights.TileSize; x < 900; x += GroundHeights.TileSize)
        {
            for (float z = -3 * GroundHeights.TileSize; z < 700; z += GroundHeights.TileSize)
            {
                addGround().Transform.Position = new Vector3(x, 0, z);
            }
        }

        // Up over nine metres to one and a quarter.
        SceneObject ramp = Block(Ramp, new Vector3(9, 1, 9), Layers.Ground);
        ramp.Transform.EulerAngles = new Vector3(8, 0, 0);
        ramp.Transform.Position = Vectors.FromMap(Ramp, 0.12f);
        ramp.AddComponent<ObjectGroundEntity>().GroundType = GroundType.Asphalt;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Block(Gate + new Vector2(side * 2.75f, 0), new Vector3(2, 6, 2), Layers.Building);
        }
    }

    private static SceneObject Block(Vector2 at, Vector3 size, int layer)
    {
        SceneObject block = new("Block") { Layer = layer };
        block.Transform.Position = Vectors.FromMap(at);
        block.AddComponent<BoxCollider>().Size = size;
        return block;
    }
}
