/*
 * Builds the meshes of grass, flowers, a cactus, a palm and a bird from formulas. Tufts, cacti and
 * palms are made several times over, with ever fewer blades, sides or joints, and these levels go
 * to WithCoarser from the finest to the coarsest. Shapes with chance in them start a new Random
 * from their seed, so the same arguments give the same mesh. Blades writes vertices and indices
 * itself; the other shapes go through a MeshBuilder, the cactus by way of Column and Tube.
 */
using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>Grass, bushes and cacti, and what nests in them.</summary>
public static class Plants
{
    /// <summary>The parts of its blades that a tuft keeps with distance; the rest grow wider to make up for them.</summary>
    private static readonly float[] s_thinning = [1, 0.5f, 0.22f, 0.12f];

    /// <summary>Blades that spring from one root.</summary>
    /// <param name="height">Metres.</param>
    /// <param name="spread">How far the blades lean outwards.</param>
    public static Mesh Tuft(int seed, int blades, float height, Colour root, Colour tip, float spread)
    {
        // A part of 0.5 turns 100 blades into 50, each 1 / sqrt(0.5) or 1.41 times as wide. The
        // cast rounds down, so of 8 blades the part of 0.12 leaves none and that level is empty.
        Mesh[] levels = [.. s_thinning.Select(part => Blades(seed, (int)(blades * part), height, root.ToBytes(), tip.ToBytes(), spread, 1 / MathF.Sqrt(part)))];
        return WithCoarser(levels[0], levels[1..]);
    }

    /// <summary>White heads with a yellow heart on thin stems.</summary>
    public static Mesh Flowers(int seed, int stems, float height)
    {
        Random chance = new(seed);
        MeshBuilder builder = new();
        Paint stem = new(0x6E7A3A, 0.9f);
        Paint petal = new(0xF6EBD2, 0.8f);
        Paint heart = new(0xE6A623, 0.8f);
        for (int i = 0; i < stems; i++)
        {
            (float sine, float cosine) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
            // The square root spreads the heads evenly over a disc of half a metre; without it
            // they would crowd in the middle.
            Vector3 outward = new Vector3(cosine, 0, sine) * (0.5f * MathF.Sqrt(chance.NextSingle()));
            Vector3 side = new Vector3(-sine, 0, cosine) * 0.008f;
            Vector3 head = outward + (Vector3.UnitY * (height * (0.7f + (0.5f * chance.NextSingle()))));
            builder.Add(stem, (outward * 0.8f) - side, head, (outward * 0.8f) + side);
            const float radius = 0.05f;
            for (int leaf = 0; leaf < 5; leaf++)
            {
                (float s0, float c0) = MathF.SinCos(leaf * MathF.Tau / 5);
                (float s1, float c1) = MathF.SinCos((leaf + 0.8f) * MathF.Tau / 5);
                builder.Add(petal, head, head + new Vector3(c1 * radius, 0.015f, s1 * radius), head + new Vector3(c0 * radius, 0.015f, s0 * radius));
            }

            Vector3 up = head + new Vector3(0, 0.012f, 0);
            builder.Add(heart, up + new Vector3(-0.014f, 0, -0.012f), up + new Vector3(0, 0.006f, 0.016f), up + new Vector3(0.014f, 0, -0.012f));
        }

        return builder.Build(30);
    }

    /// <summary>A ribbed column with two arms, 3.5 metres high.</summary>
    public static Mesh Cactus()
    {
        // Tube alternates ridge and groove, so these counts must be even, or two ridges would meet
        // where the ring closes.
        Mesh[] levels = [Column(20), Column(10), Column(6)];
        return WithCoarser(levels[0], levels[1..]);
    }

    /// <summary>A palm of nine metres.</summary>
    public static Mesh Palm(int seed)
    {
        Mesh Level(int leaves, int joints, int bends = 6, int sides = 6)
        {
            // Each level starts the same chance anew and draws the lean first, so trunk and crown
            // stay in place when the level changes.
            Random chance = new(seed);
            MeshBuilder b = new();
            float lean = 0.8f + chance.NextSingle();
            List<Vector3[]> rings = [];
            // A number of bends that divides 6 gives just as many pieces: 6 make seven rings, 2
            // make those at 0, 3 and 6. Above 6 the step would be zero and the loop endless.
            for (int i = 0; i <= 6; i += 6 / bends)
            {
                float y = i * 1.35f;
                float x = lean * i * i / 36;
                float radius = 0.30f - (i * 0.025f) + (i == 0 ? 0.14f : 0);
                rings.Add([.. Enumerable.Range(0, sides).Select(k => new Vector3(x + (radius * MathF.Cos(k * MathF.Tau / sides)), y - 0.2f, radius * MathF.Sin(k * MathF.Tau / sides)))]);
            }

            int mark = b.Mark;
            b.Loft(rings, true, static (_, _) => new Paint(0x9A7350, 0.9f));
            // The reference point follows the bend: the rings reach x = lean at y = 8.1, whose
            // square is about 66. This runs before the leaves are added, so it concerns the trunk
            // alone.
            b.TurnOutward(mark, p => new Vector3(lean * p.Y * p.Y / 66, p.Y, 0));
            Vector3 top = new(lean, 7.9f, 0);
            for (int i = 0; i < leaves; i++)
            {
                float angle = (i * MathF.Tau / leaves) + (0.3f * chance.NextSingle());
                float rise = 0.5f + (0.7f * (i % 2)) + (0.2f * chance.NextSingle());
                Vector3 outward = new(MathF.Cos(angle), 0, MathF.Sin(angle));
                Vector3 side = new(-outward.Z, 0, outward.X);
                Vector3 last = top;
                float lastWidth = 0.12f;
                for (int j = 1; j <= joints; j++)
                {
                    float part = (float)j / joints;
                    // The sine lifts the leaf, then the cube pulls its end down: at part = 1 a
                    // rise of 0.5 ends 1.5 metres below the crown, one of 1.4 still 0.4 below.
                    Vector3 next = top + (outward * (3.6f * part)) + (Vector3.UnitY * ((rise * MathF.Sin(part * 2.2f) * 1.5f) - (2.1f * part * part * part)));
                    float width = j == joints ? 0.02f : 0.62f - (0.25f * part);
                    Paint paint = i % 2 == 0 ? Leaf : LeafDark;
                    Vector3 drop = new(0, -0.22f, 0);
                    // Both halves fall 0.22 from the midrib like a roof. Their corners run in
                    // mirrored order, so both face the same way.
                    b.Add(paint, last, next, next + (side * width) + drop, last + (side * lastWidth) + drop);
                    b.Add(paint, last, last - (side * lastWidth) + drop, next - (side * width) + drop, next);
                    (last, lastWidth) = (next, width);
                }
            }

            return b.Build(60);
        }

        return WithCoarser(Level(11, 4), Level(7, 2), Level(6, 2, 2, 3));
    }

    /// <summary>Two wings of a metre each: small, dark and always in motion, nobody sees more of it.</summary>
    public static Mesh Bird()
    {
        MeshBuilder builder = new();
        Paint feathers = new(0x3A3331, 0.9f);
        Vector3 head = new(0, 0, 0.35f);
        Vector3 tail = new(0, 0, -0.3f);
        for (int side = -1; side <= 1; side += 2)
        {
            Vector3 tip = new(side, 0.3f, -0.15f);
            builder.Add(feathers, head, tip, tail);
            // The same triangle the other way round, so that the wing has a face towards the
            // ground and one towards the sky.
            builder.Add(feathers, tail, tip, head);
        }

        return builder.Build(2);
    }

    private static Mesh Blades(int seed, int count, float height, uint root, uint tip, float spread, float widen)
    {
        // Five numbers are drawn per blade, whatever count and widen are. So blade i stands and
        // bends alike in all levels, and a coarser tuft is the first blades of the finer one.
        Random chance = new(seed);
        List<Vertex> vertices = [];
        List<uint> indices = [];
        for (int i = 0; i < count; i++)
        {
            (float sine, float cosine) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
            Vector3 outward = new(cosine, 0, sine);
            Vector3 side = new Vector3(-sine, 0, cosine) * ((0.012f + (0.012f * chance.NextSingle())) * (height / 0.5f) * widen);
            float length = height * (0.6f + (0.6f * chance.NextSingle()));
            float bend = spread * (0.4f + chance.NextSingle());
            Vector3 foot = outward * 0.15f * chance.NextSingle();
            // At 0.55 of its length the blade has made only 0.35 of its way outwards, so it rises
            // steeply and then curves over. The end stays above the knee while bend is below 1.8.
            Vector3 knee = foot + (outward * length * bend * 0.35f) + (Vector3.UnitY * length * 0.55f);
            Vector3 end = foot + (outward * length * bend) + (Vector3.UnitY * length * (1 - (0.25f * bend)));
            Vector3 normal = Vector3.Normalize(Vector3.UnitY + (outward * 0.5f));
            Vertex At(Vector3 position, uint colour, float open) => new()
            {
                Position = position,
                Normal = normal,
                Colour = colour,
                Surface = Vertex.Pack(0.9f, 0, 0, open),
            };
            // Taken before the vertices go in, as the indices count from here. Five vertices make
            // three triangles, two up to the knee and one to the tip.
            uint first = (uint)vertices.Count;
            vertices.AddRange([At(foot - side, root, 0.45f), At(foot + side, root, 0.45f), At(knee + (side * 0.8f), tip, 0.9f), At(knee - (side * 0.8f), tip, 0.9f), At(end, tip, 1)]);
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3, first + 3, first + 2, first + 4]);
        }

        return new Mesh(vertices.ToArray(), indices.ToArray());
    }

    private static Mesh Column(int sides)
    {
        MeshBuilder builder = new();
        Tube(builder, sides, [new(0, -0.3f, 0), new(0, 0.6f, 0), new(0, 1.5f, 0), new(0, 2.6f, 0), new(0, 3.3f, 0), new(0, 3.5f, 0), new(0, 3.56f, 0)], [0.2f, 0.23f, 0.25f, 0.24f, 0.2f, 0.13f, 0.02f]);
        // The arms start inside the trunk, which hides their open ends: Tube caps the far end
        // alone.
        Tube(builder, sides, [new(0.1f, 1.2f, 0), new(0.5f, 1.25f, 0), new(0.72f, 1.45f, 0), new(0.76f, 1.9f, 0), new(0.76f, 2.5f, 0), new(0.76f, 2.68f, 0), new(0.76f, 2.72f, 0)], [0.13f, 0.14f, 0.15f, 0.155f, 0.14f, 0.08f, 0.01f]);
        Tube(builder, sides, [new(-0.1f, 1.7f, 0), new(-0.45f, 1.74f, 0.05f), new(-0.62f, 1.9f, 0.05f), new(-0.66f, 2.2f, 0.05f), new(-0.66f, 2.75f, 0.05f), new(-0.66f, 2.9f, 0.05f), new(-0.66f, 2.93f, 0.05f)], [0.11f, 0.12f, 0.13f, 0.135f, 0.12f, 0.07f, 0.01f]);
        return builder.Build(20);
    }

    private static void Tube(MeshBuilder builder, int sides, Vector3[] path, float[] radii)
    {
        List<Vector3[]> rings = [];
        for (int i = 0; i < path.Length; i++)
        {
            // Taken from the point before to the point after, so a ring at a bend halves the
            // angle. The ends make do with one neighbour; a path of a single point would have no
            // direction and give NaN.
            Vector3 along = Vector3.Normalize(path[Math.Min(i + 1, path.Length - 1)] - path[Math.Max(i - 1, 0)]);
            Vector3 right = Vector3.Normalize(Vector3.Cross(along, new Vector3(0.01f, 0.02f, 1)));
            Vector3 ahead = Vector3.Cross(right, along);
            Vector3[] ring = new Vector3[sides];
            for (int k = 0; k < sides; k++)
            {
                (float sine, float cosine) = MathF.SinCos(k * MathF.Tau / sides);
                // Odd corners are drawn in to 0.8: with 20 sides and a radius of 0.25, ten ridges
                // at 0.25 alternate with ten grooves at 0.2.
                ring[k] = path[i] + (((right * cosine) + (ahead * sine)) * (radii[i] * (k % 2 == 0 ? 1 : 0.8f)));
            }

            rings.Add(ring);
        }

        builder.Loft(rings, true, static (_, j) => new Paint(j % 2 == 0 ? 0x4E6B45 : 0x6F8A58, 0.8f), endCap: true);
    }
}
