/*
 * Builds a workshop and, as a separate mesh, the turntable in its middle. Build lays the floor,
 * then adds walls, tools and roof to one MeshBuilder; the roof's hole is placed from the sun's
 * angles, so that light reaches the origin, where the turntable stands. Square parts are boxes
 * given by centre and full size. Round parts go through Turned, which sets the builder's Place for
 * its own profile and puts it back to identity, since the boxes that follow count on world
 * coordinates.
 */
using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World.Models;

/// <summary>A workshop with a turntable in its middle, about 32 by 24 metres. The sun comes in through a round hole in the roof and lights nothing else; a gate looks out along z.</summary>
public static class Workshop
{
    private const float RoofHeight = 8;
    private const float BackWall = 8.2f;

    private static readonly Paint s_concrete = new(0x5A5F60, 0.62f, 0.10f);
    private static readonly Paint s_joint = new(0x33393B, 0.8f);
    private static readonly Paint s_steel = new(0x33454B, 0.55f, 0.12f);
    private static readonly Paint s_rib = new(0x3E535A, 0.5f, 0.14f);
    private static readonly Paint s_beam = new(0x20292D, 0.6f, 0.1f);
    private static readonly Paint s_plate = new(0x6C7271, 0.4f, 0.25f);
    private static readonly Paint s_rim = new(0x23282A, 0.5f, 0.2f);
    private static readonly Paint s_ring = new(0xFFDFA8, 0.9f, 0, 0.5f);
    private static readonly Paint s_lamp = new(0xFFE9C4, 0.9f, 0, 1);
    private static readonly Paint s_red = new(0xB5402A, 0.45f, 0.2f);
    private static readonly Paint s_timber = new(0x7A4F30, 0.9f);
    private static readonly Paint s_tyre = new(0x17191A, 0.95f);

    /// <summary>The sun's angles in degrees, as seen from the workshop: the hole lies on its way to the turntable.</summary>
    public static Mesh Build(float sunPitch, float sunHeading)
    {
        MeshBuilder builder = new();
        for (int x = -4; x < 4; x++)
        {
            for (int z = -3; z < 3; z++)
            {
                // The slabs are 3.97 wide on a grid of 4, which leaves joints of 0.03. Their tops
                // lie at height 0, the level on which everything else stands.
                builder.Box(new((x * 4) + 2, -0.25f, (z * 4) + 2), new(3.97f, 0.5f, 3.97f), 0.02f, s_concrete);
            }
        }

        // One dark box under the slabs shows through the joints. Its top is at -0.05, and it is a
        // little smaller than the floor so that it does not stick out at the edges.
        builder.Box(new(0, -0.3f, 0), new(31.9f, 0.5f, 23.9f), 0.01f, s_joint);
        AddWalls(builder);
        AddTools(builder);
        AddRoof(builder, sunPitch, sunHeading);
        return builder.Build();
    }

    /// <summary>What the sun shines on: apart from the workshop, which has its roof.</summary>
    public static Mesh Turntable()
    {
        MeshBuilder builder = new();
        // Points are height and radius, and paint gets the number of the stretch between two
        // points. Stretch 3, the slope from 3.325 to 3.26, is the glowing ring; stretch 5 is the
        // plate.
        Turned(builder, default, [new(0, 3.42f), new(0.05f, 3.42f), new(0.06f, 3.36f), new(0.06f, 3.325f), new(0.12f, 3.26f), new(0.13f, 3.2f), new(0.13f, 0.01f)], 72,
            i => i == 3 ? s_ring : i >= 5 ? s_plate : s_rim, _ => new Vector3(0.02f, 0, 0));
        for (int i = -3; i <= 3; i++)
        {
            // Half the chord of a circle of radius 3.1, so the grooves end short of the rim: at i
            // = 3 it is the root of 9.61 - 5.76, about 1.96. A fourth groove at 3.2 would lie
            // outside the circle and give NaN.
            float half = MathF.Sqrt((3.1f * 3.1f) - (i * 0.8f * i * 0.8f));
            // The strip's top is at 0.137, just above the plate at 0.13, so the two surfaces do
            // not coincide.
            builder.Box(new(i * 0.8f, 0.132f, 0), new(0.02f, 0.01f, half * 2), 0.002f, s_rim);
        }

        return builder.Build();
    }

    /// <summary>Corrugated steel with an open gate on the right, and lamps.</summary>
    private static void AddWalls(MeshBuilder builder)
    {
        const float left = 2.6f;
        const float right = 11.2f;
        const float top = 4.3f;
        for (float x = -15.75f; x < 16; x += 0.5f)
        {
            // Over the gate the sheets begin at its top: at x = 2.75 the box is 3.7 high with its
            // middle at 6.15. The sheets are whole, so the opening really runs from 2.5 to 11.
            float low = x is > left and < right ? top : 0;
            builder.Box(new(x, (low + RoofHeight) / 2, BackWall + 0.1f), new(0.5f, RoofHeight - low, 0.1f), 0.01f, s_steel);
            builder.Box(new(x, (low + RoofHeight) / 2, BackWall), new(0.2f, RoofHeight - low, 0.14f), 0.05f, s_rib);
        }

        foreach (float x in (ReadOnlySpan<float>)[left - 0.15f, right + 0.15f])
        {
            builder.Box(new(x, top / 2, BackWall - 0.05f), new(0.35f, top, 0.4f), 0.04f, s_beam);
        }

        // The lintel reaches from 4.275 to 4.725 and so covers the lower edge of the sheets at
        // 4.3; sideways it spans both posts.
        builder.Box(new((left + right) / 2, top + 0.2f, BackWall - 0.05f), new(right - left + 0.8f, 0.45f, 0.45f), 0.04f, s_red);
        foreach (float side in (ReadOnlySpan<float>)[-15.8f, 15.8f])
        {
            builder.Box(new(side, 4, 0), new(0.2f, RoofHeight, 24), 0.02f, s_steel);
        }

        foreach (float x in (ReadOnlySpan<float>)[-11.2f, -6.4f, -1.6f])
        {
            builder.Box(new(x, 4.25f, BackWall - 0.35f), new(3.4f, 0.09f, 0.12f), 0.02f, s_lamp);
            builder.Box(new(x, 4.35f, BackWall - 0.3f), new(3.6f, 0.12f, 0.3f), 0.02f, s_beam);
        }
    }

    /// <summary>A bench, a board with tools, tyres.</summary>
    private static void AddTools(MeshBuilder builder)
    {
        builder.Box(new(-9.6f, 0.95f, BackWall - 0.8f), new(5.2f, 0.1f, 1.1f), 0.02f, s_timber);
        builder.Box(new(-9.6f, 0.45f, BackWall - 0.75f), new(4.9f, 0.85f, 0.9f), 0.03f, s_red);
        for (int i = 0; i < 4; i++)
        {
            builder.Box(new(-11.5f + (i * 1.25f), 0.68f, BackWall - 1.25f), new(0.7f, 0.05f, 0.05f), 0.01f, s_plate);
        }

        builder.Box(new(-9.6f, 2.6f, BackWall - 0.18f), new(4.8f, 1.7f, 0.1f), 0.02f, s_timber);
        for (int i = 0; i < 9; i++)
        {
            // Remainders of i vary height, length and colour, so the board looks untidy yet comes
            // out the same at each build.
            builder.Box(new(-11.6f + (i * 0.5f), 2.6f + (i % 3 * 0.12f), BackWall - 0.27f), new(0.09f, 0.9f - (i % 4 * 0.13f), 0.05f), 0.02f, i % 3 == 1 ? s_red : s_plate);
        }

        foreach ((float x, int count) in (ReadOnlySpan<(float, int)>)[(-5.4f, 5), (-4.4f, 3), (13.2f, 4)])
        {
            for (int i = 0; i < count; i++)
            {
                // A tyre's inside is a ring, not a point: the middle of the rubber at radius 0.32
                // and height 0.14. A point on the axis would turn the inner faces the wrong way.
                // Stacking by 0.29 leaves 0.03 between tyres.
                Turned(builder, new(x + (i % 2 * 0.05f), i * 0.29f, BackWall - 0.9f), [new(0.01f, 0.22f), new(0.02f, 0.38f), new(0.07f, 0.43f), new(0.21f, 0.43f), new(0.26f, 0.38f), new(0.27f, 0.22f)], 28,
                    _ => s_tyre, p => (Outward(p) * 0.32f) + new Vector3(0.14f, 0, 0));
            }
        }
    }

    /// <summary>One round hole, where the sun's way to the turntable crosses the roof.</summary>
    private static void AddRoof(MeshBuilder builder, float sunPitch, float sunHeading)
    {
        Vector3 along = Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(sunPitch, sunHeading, 0));
        // Stretches the direction until its height is RoofHeight: with along.Y = 0.5 it is
        // multiplied by 16. The sun must not stand on the horizon, where along.Y is 0.
        Vector3 hole = along * (RoofHeight / along.Y);
        // The profile returns to its first point and so closes the slab, including the edge of the
        // hole. Radius 3.9 leaves room around the turntable's 3.42. Radius 40 covers the floor's
        // corners, 20 from the middle, while the hole lies within 20 of it.
        Turned(builder, new(hole.X, 0, hole.Z), [new(RoofHeight, 3.9f), new(RoofHeight, 40), new(RoofHeight + 0.2f, 40), new(RoofHeight + 0.2f, 3.9f), new(RoofHeight, 3.9f)], 96,
            _ => s_beam, p => (Outward(p) * 20) + new Vector3(RoofHeight + 0.1f, 0, 0));

        // The shadow of a cloud lies on the land before the gate, or it would outshine the car.
        builder.Box(new(40, 60, 75), new(400, 0.5f, 200), 0.01f, s_beam);
    }

    /// <summary>A profile turned about an upright axis: height, and radius.</summary>
    private static void Turned(MeshBuilder builder, Vector3 foot, ReadOnlySpan<Vector2> profile, int segments, Func<int, Paint> paint, Func<Vector3, Vector3> insideOf)
    {
        // The profile is turned about x. This rotation sends x upwards, so the first number of a
        // point becomes height; insideOf must answer in the profile's frame, with x along the
        // axis.
        builder.Place = Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateTranslation(foot);
        int mark = builder.Mark;
        builder.Turn(profile, segments, paint);
        builder.TurnOutward(mark, insideOf);
        builder.Place = Matrix4x4.Identity;
    }

    /// <summary>
    /// Drops the part along the axis and gives the direction away from it. The small addition to z
    /// keeps a point on the axis from becoming a zero vector, which would normalise to NaN.
    /// </summary>
    private static Vector3 Outward(Vector3 place) => Vector3.Normalize(new Vector3(0, place.Y, place.Z + 1e-5f));
}
