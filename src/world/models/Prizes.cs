/*
 * Builds the meshes of crates, coins, a shop and other things for matches, mostly from boxes and
 * discs. Except for Tube, which fills its vertices and indices by hand, the public methods start a
 * MeshBuilder of their own, add parts to it and return what it builds. Place moves and turns the
 * parts added after it is set and holds until it is set again, so the order of these steps
 * matters. Stand and StandLamps, like Shop and ShopLamps, share an origin and fit each other by
 * their numbers: a change to one asks for a look at the other.
 */
using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World.Models;

/// <summary>What matches put on the track: things to take, to smash, to reach. Origins lie on the ground, fronts look along z.</summary>
public static class Prizes
{
    private static readonly Paint s_frame = new(0x3A3F46, 0.45f, 0.3f);
    private static readonly Paint s_dark = new(0x1E2126, 0.7f, 0.1f);
    private static readonly Paint s_cream = new(0xE9DFC8, 0.6f, 0.08f);
    private static readonly Paint s_orange = new(0xF07A1C, 0.5f, 0.12f);
    private static readonly Paint s_teal = new(0x14909A, 0.5f, 0.12f);
    private static readonly Paint s_gold = new(0xFFC93A, 0.25f, 0.5f, 0.16f);
    private static readonly Paint s_wood = new(0x9A6738, 0.9f);
    private static readonly Paint s_woodDark = new(0x6B4323, 0.9f);

    /// <summary>Takes the tint of whoever shows it.</summary>
    private static readonly Paint s_lamp = new(0xFFFFFF, 0.4f, 0, 0.55f);

    /// <summary>An open tube of light: beams, rings on the ground, the storm's wall. Its alpha runs from foot to top.</summary>
    public static Mesh Tube(int segments, float radius, float bottom, float height, float footAlpha, float topAlpha, int storeys)
    {
        // One column more than there are segments: the last stands where the first does but has 1
        // instead of 0 as its Uv.X, so the picture closes without running backwards. With 8
        // segments and 2 storeys that is 9 * 3 = 27 vertices. Both counts must be at least 1, as
        // they are divided by.
        Vertex[] vertices = new Vertex[(segments + 1) * (storeys + 1)];
        List<uint> indices = [];
        for (int i = 0; i <= segments; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / segments);
            Vector3 outward = new(cosine, 0, sine);
            for (int j = 0; j <= storeys; j++)
            {
                float up = (float)j / storeys;
                // Vertices lie column by column from foot to top. With 2 storeys column 1 begins
                // at 3, and the neighbour to the side is always 3 further on.
                uint at = (uint)((i * (storeys + 1)) + j);
                vertices[at] = new Vertex
                {
                    Position = (outward * radius) + new Vector3(0, bottom + (height * up), 0),
                    Normal = outward,
                    Uv = new Vector2((float)i / segments, up),
                    Colour = Vertex.Pack(1, 1, 1, MathEx.Lerp(footAlpha, topAlpha, up)),
                };
                // The last column and the topmost row have no neighbour to reach, so no square
                // starts there; an index past the end would be the result.
                if (i < segments && j < storeys)
                {
                    uint next = at + (uint)storeys + 1;
                    indices.AddRange([at, at + 1, next + 1, at, next + 1, next]);
                }
            }
        }

        return new Mesh(vertices, indices.ToArray());
    }

    /// <summary>The stand on which the image of a car floats.</summary>
    public static Mesh Stand()
    {
        MeshBuilder b = new();
        Ring(b, 2.7f, 0, 0.35f, 12, s_dark);
        Ring(b, 2.5f, 0.35f, 0.1f, 12, s_frame);
        for (int i = 0; i < 4; i++)
        {
            // Quarter turns from 45 degrees on put the posts on the diagonals. The rings above
            // were added before Place was set and stay as they are.
            b.Place = Matrix4x4.CreateRotationY((i * MathF.PI / 2) + (MathF.PI / 4));
            b.Box(new Vector3(0, 0.5f, 2.75f), new Vector3(0.55f, 1.1f, 0.5f), 0.08f, s_frame);
            b.Box(new Vector3(0, 0.75f, 3.02f), new Vector3(0.3f, 0.45f, 0.06f), 0.01f, s_orange);
        }

        return b.Build(24);
    }

    /// <summary>The lamps of the stand.</summary>
    public static Mesh StandLamps()
    {
        MeshBuilder b = new();
        // The stand's upper disc ends at 0.45, so this ring is sunk 3 centimetres into it and
        // rises 5 above it. The lamps below sit on the posts in the same way, by the same turns as
        // in Stand.
        Ring(b, 2.2f, 0.42f, 0.08f, 24, s_lamp);
        for (int i = 0; i < 4; i++)
        {
            b.Place = Matrix4x4.CreateRotationY((i * MathF.PI / 2) + (MathF.PI / 4));
            b.Box(new Vector3(0, 1.1f, 2.75f), new Vector3(0.4f, 0.12f, 0.35f), 0.03f, s_lamp);
        }

        return b.Build(24);
    }

    /// <summary>The crate that falls from the sky, as large as the car in it.</summary>
    public static Mesh Crate()
    {
        MeshBuilder b = new();
        b.Box(new Vector3(0, 1.4f, 0), new Vector3(2.7f, 2.3f, 4.9f), 0.2f, s_orange);
        foreach (float z in (ReadOnlySpan<float>)[-2.2f, 0, 2.2f])
        {
            // The bands are larger than the hull by 12.5 centimetres on each side in width and
            // height, so they enclose it and no two faces share a plane.
            b.Box(new Vector3(0, 1.4f, z), new Vector3(2.95f, 2.55f, 0.35f), 0.08f, s_dark);
        }

        foreach (float x in (ReadOnlySpan<float>)[-1.37f, 1.37f])
        {
            // The panels stand 5 centimetres out of the hull, less than the bands do, and from z =
            // 0.45 to 1.75 they fit between two of them.
            b.Box(new Vector3(x, 1.4f, 1.1f), new Vector3(0.06f, 1, 1.3f), 0.02f, s_cream);
            b.Box(new Vector3(x, 1.4f, -1.1f), new Vector3(0.06f, 1, 1.3f), 0.02f, s_cream);
        }

        b.Box(new Vector3(0, 0.12f, 0), new Vector3(3.1f, 0.24f, 5.2f), 0.05f, s_frame);
        b.Box(new Vector3(0, 2.7f, 0), new Vector3(0.8f, 0.3f, 0.8f), 0.05f, s_lamp);
        return b.Build(24);
    }

    /// <summary>Four rotors that carry a crate; its origin is where it holds it.</summary>
    public static Mesh Drone()
    {
        MeshBuilder b = new();
        b.Box(new Vector3(0, 0.9f, 0), new Vector3(1.5f, 0.5f, 2.2f), 0.16f, s_cream);
        b.Box(new Vector3(0, 0.95f, 1.12f), new Vector3(0.9f, 0.2f, 0.1f), 0.02f, s_lamp);
        b.Box(new Vector3(0, 0.4f, 0), new Vector3(0.2f, 0.8f, 0.2f), 0.03f, s_dark);
        for (int i = 0; i < 4; i++)
        {
            b.Place = Matrix4x4.CreateRotationY((i * MathF.PI / 2) + (MathF.PI / 4));
            b.Box(new Vector3(0, 1, 1.7f), new Vector3(0.18f, 0.16f, 2.4f), 0.04f, s_dark);
            // The new shift stands on the left and so applies first: it moves the origin out to
            // the arm's end at 2.9, and the old turn then carries it to the diagonal. The other
            // way round all four rotors would end up in the same place on the z axis.
            b.Place = Matrix4x4.CreateTranslation(0, 0, 2.9f) * b.Place;
            Ring(b, 1.25f, 1.02f, 0.14f, 16, s_teal);
            b.Box(new Vector3(0, 1.2f, 0), new Vector3(0.3f, 0.35f, 0.3f), 0.05f, s_dark);
        }

        return b.Build(24);
    }

    /// <summary>A roof on two legs with a car's place below it: the shop.</summary>
    public static Mesh Shop()
    {
        MeshBuilder b = new();
        foreach (float x in (ReadOnlySpan<float>)[-5.4f, 5.4f])
        {
            // The legs go 0.2 into the ground and 5 centimetres into the roof, so no gap shows at
            // either end.
            b.Box(new Vector3(x, 2.6f, 0), new Vector3(1.1f, 5.6f, 3.4f), 0.12f, s_cream);
            b.Box(new Vector3(x, 0.4f, 0), new Vector3(1.5f, 1.2f, 4), 0.1f, s_dark);
            b.Box(new Vector3(x, 4.4f, 0), new Vector3(1.2f, 0.35f, 3.5f), 0.03f, s_teal);
        }

        b.Box(new Vector3(0, 5.9f, 0), new Vector3(13.4f, 1.1f, 5), 0.2f, s_teal);
        b.Box(new Vector3(0, 6.6f, 0), new Vector3(12.4f, 0.35f, 4.2f), 0.1f, s_dark);
        b.Box(new Vector3(0, 0.1f, 0), new Vector3(9, 0.3f, 6.5f), 0.1f, s_frame);

        // The sign on its mast: a wrench that can be read from either side.
        b.Box(new Vector3(0, 8.8f, 0), new Vector3(0.5f, 4.4f, 0.5f), 0.05f, s_dark);
        // The board's faces lie at z = -0.25 and 0.25. ShopLamps puts its wrenches around -0.3 and
        // 0.3, sunk a centimetre into them, so depth and height must change in both methods.
        b.Box(new Vector3(0, 12.4f, 0), new Vector3(5.4f, 4.4f, 0.5f), 0.4f, s_dark);
        return b.Build(24);
    }

    /// <summary>The shop's lamps and its sign.</summary>
    public static Mesh ShopLamps()
    {
        MeshBuilder b = new();
        foreach (float z in (ReadOnlySpan<float>)[-1, 1])
        {
            b.Box(new Vector3(0, 5.5f, z * 2.52f), new Vector3(13.2f, 0.16f, 0.1f), 0.02f, s_lamp);
            b.Box(new Vector3(0, 6.3f, z * 2.52f), new Vector3(13.2f, 0.16f, 0.1f), 0.02f, s_lamp);
            // The turn changes its sign with the side, so the wrench leans the same way for
            // whoever stands before either face. It is drawn around the origin, turned there and
            // only then lifted to the board.
            b.Place = Matrix4x4.CreateRotationZ(-z * 0.7f) * Matrix4x4.CreateTranslation(0, 12.4f, z * 0.3f);
            b.Box(default, new Vector3(0.75f, 2.4f, 0.12f), 0.05f, s_lamp);
            foreach (float y in (ReadOnlySpan<float>)[-1, 1])
            {
                // Two prongs and the bridge below make an open jaw, 0.65 wide inside; y repeats it
                // at the other end of the handle.
                b.Box(new Vector3(-0.55f, y * 1.55f, 0), new Vector3(0.45f, 1.05f, 0.12f), 0.05f, s_lamp);
                b.Box(new Vector3(0.55f, y * 1.55f, 0), new Vector3(0.45f, 1.05f, 0.12f), 0.05f, s_lamp);
                b.Box(new Vector3(0, y * 1.2f, 0), new Vector3(1.5f, 0.4f, 0.12f), 0.05f, s_lamp);
            }

            // The bars of the next pass are given in the shop's own coordinates; without this they
            // would be tilted and lifted up to the sign.
            b.Place = Matrix4x4.Identity;
        }

        return b.Build(24);
    }

    /// <summary>The chequered flag above a goal, ten metres wide.</summary>
    public static Mesh Flag()
    {
        MeshBuilder b = new();
        Paint light = new(0xFFFFFF, 0.5f, 0, 0.3f);
        Paint dark = new(0x14161A, 0.6f);
        for (int x = 0; x < 8; x++)
        {
            for (int y = 0; y < 5; y++)
            {
                // The origin is the middle of the flag, not its foot: columns run from -3.5 to 3.5
                // squares and rows from -2 to 2. The sine moves whole columns to and fro, so the
                // cloth waves in steps.
                b.Box(new Vector3((x - 3.5f) * 1.25f, (y - 2) * 1.25f, MathF.Sin(x * 0.9f) * 0.35f), new Vector3(1.25f, 1.25f, 0.2f), 0.02f, (x + y) % 2 == 0 ? light : dark);
            }
        }

        return b.Build(24);
    }

    /// <summary>Wooden boxes with gold shining through the gaps.</summary>
    public static Mesh Loot()
    {
        MeshBuilder b = new();
        void Put(Vector3 at, float size, float degrees)
        {
            // Turned first and moved after, so a box turns about the middle of its own foot and at
            // says where that stands.
            b.Place = Matrix4x4.CreateRotationY(degrees * MathEx.DegreesToRadians) * Matrix4x4.CreateTranslation(at);
            float half = size / 2;
            b.Box(new Vector3(0, half, 0), new Vector3(size * 0.9f), 0.03f, s_gold);
            for (int i = 0; i < 4; i++)
            {
                // Slats are 0.19 of the size high and begin every 0.253, which leaves gaps of
                // 0.063: about 9 centimetres in a box of 1.5. The gold core is a tenth narrower
                // than the slats, so it shows only in there.
                float y = size * (0.12f + (i * 0.253f));
                b.Box(new Vector3(0, y, 0), new Vector3(size, size * 0.19f, size), 0.02f, i % 2 == 0 ? s_wood : s_woodDark);
            }

            foreach ((float x, float z) in (ReadOnlySpan<(float, float)>)[(-1, -1), (-1, 1), (1, -1), (1, 1)])
            {
                b.Box(new Vector3(x * half, half, z * half), new Vector3(size * 0.12f, size * 1.02f, size * 0.12f), 0.02f, s_woodDark);
            }
        }

        Put(new Vector3(-0.8f, 0, 0.1f), 1.5f, 8);
        Put(new Vector3(0.95f, 0, -0.2f), 1.4f, -14);
        // Stands at 1.5, the size of the larger box below. Whoever changes that size must change
        // this height too.
        Put(new Vector3(0, 1.5f, 0), 1.25f, 31);
        return b.Build(24);
    }

    /// <summary>A chest that cannot hold its gold.</summary>
    public static Mesh Chest()
    {
        MeshBuilder b = new();
        b.Box(new Vector3(0, 0.65f, 0), new Vector3(2.6f, 1.3f, 1.6f), 0.08f, s_woodDark);
        b.Box(new Vector3(0, 1.35f, 0), new Vector3(2.3f, 0.5f, 1.3f), 0.2f, s_gold);
        // Tilts the lid about the middle of its underside. Its rear edge sinks by 0.45 to 1.3, the
        // top of the chest, while the front edge rises to 2.2 and leaves the gold in view.
        b.Place = Matrix4x4.CreateRotationX(-0.6f) * Matrix4x4.CreateTranslation(0, 1.75f, -0.75f);
        b.Box(new Vector3(0, 0.35f, 0), new Vector3(2.6f, 0.7f, 1.6f), 0.25f, s_wood);
        // The bands and the lock belong to the body and must not tilt with the lid.
        b.Place = Matrix4x4.Identity;
        foreach (float x in (ReadOnlySpan<float>)[-0.95f, 0.95f])
        {
            b.Box(new Vector3(x, 0.65f, 0), new Vector3(0.22f, 1.36f, 1.68f), 0.03f, s_gold);
        }

        b.Box(new Vector3(0, 0.95f, 0.84f), new Vector3(0.5f, 0.5f, 0.12f), 0.04f, s_gold);
        return b.Build(24);
    }

    /// <param name="sides">Of those that only glitter ten are enough.</param>
    public static Mesh Coin(int sides)
    {
        MeshBuilder b = new();
        if (sides <= 10)
        {
            // From -0.1 to 0.1, so that this coin has its origin in its middle as the finer one
            // does.
            Ring(b, 1, -0.1f, 0.2f, sides, s_gold);
            return b.Build(24);
        }

        // With a rim, seen from near.
        ReadOnlySpan<Vector2> profile = [new(0.01f, -0.06f), new(0.76f, -0.06f), new(0.82f, -0.12f), new(1, -0.12f), new(1, 0.12f), new(0.82f, 0.12f), new(0.76f, 0.06f), new(0.01f, 0.06f)];
        // The profile runs from the middle of the lower face out around the rim and back over the
        // upper face; each point becomes a ring. The rim is 0.24 thick, the faces between only
        // 0.12. A radius of zero would let all corners of a ring fall together.
        List<Vector3[]> skin = [];
        foreach (Vector2 at in profile)
        {
            skin.Add([.. Circle(at.X, at.Y, sides)]);
        }

        b.Loft(skin, true, static (_, _) => s_gold);
        b.TurnOutward(0, Vector3.Zero);
        return b.Build(24);
    }

    /// <summary>
    /// The first corner is not repeated at the end; Loft's closed rings join the last to it.
    /// Circles with the same number of sides start at the same angle, so their corners pair up
    /// without a twist.
    /// </summary>
    private static Vector3[] Circle(float radius, float y, int sides) =>
        [.. Enumerable.Range(0, sides).Select(i => new Vector3(radius * MathF.Cos(i * MathF.Tau / sides), y, radius * MathF.Sin(i * MathF.Tau / sides)))];

    /// <summary>A closed disc.</summary>
    private static void Ring(MeshBuilder b, float radius, float bottom, float height, int sides, Paint paint)
    {
        // Taken before the disc is added, so that what the builder already holds is left alone
        // when the faces are turned away from the disc's middle.
        int mark = b.Mark;
        b.Loft([Circle(radius, bottom, sides), Circle(radius, bottom + height, sides)], true, (_, _) => paint, startCap: true, endCap: true);
        b.TurnOutward(mark, new Vector3(0, bottom + (height / 2), 0));
    }
}
