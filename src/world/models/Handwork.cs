using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World.Models;

/// <summary>The colours and simple shapes that all is made of that people built in the desert.</summary>
internal static class Handwork
{
    public static readonly Paint Wall = new(0xC09468, 0.95f);
    public static readonly Paint WallWarm = new(0xAE7049, 0.95f);
    public static readonly Paint WallPale = new(0xC9AD88, 0.95f);
    public static readonly Paint Base = new(0x96603F, 0.95f);
    public static readonly Paint Brick = new(0x8E5638, 0.95f);
    public static readonly Paint Pot = new(0xB5623A, 0.8f, 0.05f);
    public static readonly Paint Straw = new(0xD9B160, 0.95f);
    public static readonly Paint Blossom = new(0xC9347F, 0.8f);
    public static readonly Paint BlossomDark = new(0x9B2463, 0.85f);
    public static readonly Paint Timber = new(0x6E4428, 0.9f);
    public static readonly Paint Hole = new(0x2B2422, 0.9f);
    public static readonly Paint Teal = new(0x15808A, 0.6f, 0.1f);
    public static readonly Paint Orange = new(0xE0681C, 0.6f, 0.1f);
    public static readonly Paint Red = new(0xC23B22, 0.6f, 0.1f);
    public static readonly Paint Blue = new(0x3E6E9E, 0.8f, 0.05f);
    public static readonly Paint Green = new(0x6F8F5A, 0.8f, 0.05f);
    public static readonly Paint Cream = new(0xE2D6C2, 0.7f, 0.05f);
    public static readonly Paint Steel = new(0x8E989A, 0.45f, 0.3f);
    public static readonly Paint Rust = new(0x8A4A2B, 0.9f, 0.03f);
    public static readonly Paint RustDark = new(0x5E3323, 0.9f);
    public static readonly Paint Dark = new(0x26262A, 0.85f);
    public static readonly Paint Asphalt = new(0x5E5760, 0.95f);
    public static readonly Paint Leaf = new(0x5D7F3C, 0.8f);
    public static readonly Paint LeafDark = new(0x44632F, 0.85f);
    public static readonly Paint Cloth = new(0xE9D7B4, 0.9f);

    /// <summary>The colours of flags, fruit and cloth.</summary>
    public static readonly Paint[] Wares = [Orange, Red, Straw, Green, Teal, Blue, Cream, Blossom];

    /// <summary>A plain box without a floor: ten triangles.</summary>
    /// <param name="batter">Part of its width that its walls lean in, as clay walls do.</param>
    /// <param name="overhangs">One can look at it from below, where it needs a floor.</param>
    public static void Block(MeshBuilder b, Vector3 centre, Vector3 size, Paint paint, float batter = 0, bool overhangs = false)
    {
        Vector3 h = size / 2;
        Vector3[] low = [centre + new Vector3(h.X, -h.Y, h.Z), centre + new Vector3(-h.X, -h.Y, h.Z), centre + new Vector3(-h.X, -h.Y, -h.Z), centre + new Vector3(h.X, -h.Y, -h.Z)];
        float x = h.X * (1 - batter);
        float z = h.Z * (1 - batter);
        Vector3[] high = [centre + new Vector3(x, h.Y, z), centre + new Vector3(-x, h.Y, z), centre + new Vector3(-x, h.Y, -z), centre + new Vector3(x, h.Y, -z)];
        int mark = b.Mark;
        b.Loft([low, high], true, (_, _) => paint, startCap: overhangs, endCap: true);
        b.TurnOutward(mark, centre);
    }

    /// <summary>A flat face that looks along z.</summary>
    public static void Panel(MeshBuilder b, Vector3 centre, float wide, float high, Paint paint)
    {
        Vector3 across = new(wide / 2, 0, 0);
        Vector3 up = new(0, high / 2, 0);
        b.Add(paint, centre - across - up, centre + across - up, centre + across + up, centre - across + up);
    }

    /// <summary>Striped cloth that falls towards z from the middle of its upper edge.</summary>
    public static void Awning(MeshBuilder b, Vector3 at, float wide, float deep, Paint paint, int stripes = 6)
    {
        for (int i = 0; i < stripes; i++)
        {
            float x = at.X - (wide / 2) + (i * wide / stripes);
            float next = x + (wide / stripes);
            Paint stripe = (i % 2 == 0 ? paint : Cream) with { HangsFrom = at.Y };
            b.Add(stripe, new(x, at.Y, at.Z), new(x, at.Y - 0.6f, at.Z + deep), new(next, at.Y - 0.6f, at.Z + deep), new(next, at.Y, at.Z));
            b.Add(stripe, new(x, at.Y - 0.05f, at.Z), new(next, at.Y - 0.05f, at.Z), new(next, at.Y - 0.65f, at.Z + deep), new(x, at.Y - 0.65f, at.Z + deep));
        }
    }

    /// <summary>A line between two posts, and what hangs on it.</summary>
    public static void Washing(MeshBuilder b, Vector3 at, float length, int seed, bool isFine = true)
    {
        const float high = 2.1f;
        if (isFine)
        {
            foreach (float x in (ReadOnlySpan<float>)[-length / 2, length / 2])
            {
                Block(b, at + new Vector3(x, high / 2, 0), new(0.1f, high + 0.1f, 0.1f), Timber);
            }

            Block(b, at + new Vector3(0, high, 0), new(length, 0.035f, 0.035f), Dark);
        }

        Random chance = new(seed);
        for (float x = (-length / 2) + 0.3f; x < (length / 2) - 1.1f;)
        {
            float wide = 0.5f + (0.7f * chance.NextSingle());
            float drop = 0.7f + (0.7f * chance.NextSingle());
            Paint paint = chance.Next(5) switch { 0 => Red, 1 => Teal, 2 => Orange, 3 => Blue, _ => Cream };
            Sheet(b, at + new Vector3(x, high, 0), wide, drop, paint);
            x += wide + 0.15f + (0.5f * chance.NextSingle());
        }
    }

    /// <summary>Cloth that hangs from its upper left corner towards x, and moves in the wind.</summary>
    public static void Sheet(MeshBuilder b, Vector3 at, float wide, float drop, Paint paint)
    {
        paint = paint with { HangsFrom = at.Y };
        Vector3 right = at + new Vector3(wide, 0, 0);
        Vector3 down = new(0, -drop, 0);
        b.Add(paint, at, at + down, right + down, right);
        b.Add(paint, at, right, right + down, at + down);
    }

    /// <summary>A hole in a wall that looks along z, with its frame and perhaps two shutters.</summary>
    public static void Window(MeshBuilder b, Vector3 at, Paint shutter, bool hasShutters, bool isFine)
    {
        if (!isFine)
        {
            // Colour beside the hole tells of shutters.
            if (hasShutters)
            {
                Panel(b, at + new Vector3(0, 0, 0.08f), 2.0f, 1.25f, shutter);
            }

            Panel(b, at + new Vector3(0, 0, 0.14f), 1.0f, 1.25f, Hole);
            return;
        }

        Block(b, at, new(1.2f, 1.4f, 0.2f), Base);
        Panel(b, at + new Vector3(0, 0, 0.12f), 0.95f, 1.15f, Hole);
        Panel(b, at + new Vector3(0, 0, 0.15f), 0.07f, 1.15f, Timber);
        Block(b, at + new Vector3(0, -0.74f, 0.1f), new(1.45f, 0.12f, 0.34f), Timber);
        if (hasShutters)
        {
            Block(b, at + new Vector3(-0.88f, 0, 0.08f), new(0.52f, 1.3f, 0.12f), shutter);
            Block(b, at + new Vector3(0.88f, 0, 0.08f), new(0.52f, 1.3f, 0.12f), shutter);
        }
    }

    public static void Beam(MeshBuilder b, Vector3 from, Vector3 to, float thickness, Paint paint)
    {
        Vector3 along = Vector3.Normalize(to - from);
        Vector3 right = Vector3.Normalize(Vector3.Cross(Vector3.UnitZ, along)) * (thickness / 2);
        Vector3 ahead = Vector3.Normalize(Vector3.Cross(along, right)) * (thickness / 2);
        int mark = b.Mark;
        b.Loft([[from + right, from + ahead, from - right, from - ahead], [to + right, to + ahead, to - right, to - ahead]], true, (_, _) => paint);
        b.TurnOutward(mark, (from + to) / 2);
    }

    public static void Dome(MeshBuilder b, Vector3 at, float radius, int sides, Paint paint)
    {
        List<Vector3[]> rings = [];
        for (int i = 0; i <= 4; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.PI / 2 / 4.3f);
            rings.Add([.. Enumerable.Range(0, sides).Select(k => at + new Vector3(radius * cosine * MathF.Cos(k * MathF.Tau / sides), radius * 1.15f * sine, radius * cosine * MathF.Sin(k * MathF.Tau / sides)))]);
        }

        int mark = b.Mark;
        b.Loft(rings, true, (_, _) => paint, endCap: true);
        b.TurnOutward(mark, at);
    }

    public static Mesh WithCoarser(Mesh fine, params Mesh[] coarser) => new(fine.Vertices, fine.Indices) { Coarser = coarser };

    /// <summary>Where plaster has fallen off, courses of brick show.</summary>
    /// <param name="at">Its middle, just before the wall.</param>
    public static void BarePatch(MeshBuilder b, Vector3 at, float radius, int seed, bool isFine = true)
    {
        const float course = 0.17f;
        if (!isFine)
        {
            // From afar bricks are one colour with a ragged edge.
            foreach ((float x, float y, float wide) in (ReadOnlySpan<(float, float, float)>)[(0.12f, 0.42f, 0.85f), (-0.08f, 0, 1.6f), (0.1f, -0.42f, 1.1f)])
            {
                Panel(b, at + (new Vector3(x, y, 0) * radius), wide * radius, 0.42f * radius, Brick);
            }

            return;
        }

        Random chance = new(seed);
        int courses = Math.Max(2, (int)(radius * 1.3f / course));
        for (int i = 0; i < courses; i++)
        {
            // Widest in the middle, and no two ends above each other.
            float wide = radius * 1.7f * MathF.Sin((i + 0.8f) / (courses + 0.6f) * MathF.PI) * (0.7f + (0.4f * chance.NextSingle()));
            float x = (chance.NextSingle() - 0.5f) * 0.3f * radius;
            float y = (i - ((courses - 1) / 2f)) * course;
            int bricks = Math.Max(1, (int)(wide / 0.38f));
            for (int j = 0; j < bricks; j++)
            {
                Panel(b, at + new Vector3(x + (wide * (((j + 0.5f) / bricks) - 0.5f)), y, 0), (wide / bricks) - 0.035f, course - 0.03f, chance.Next(3) == 0 ? Rust : Brick);
            }
        }
    }

    /// <summary>What is left of a small thing from afar: a few boxes.</summary>
    public static Mesh Far(params ReadOnlySpan<(Vector3 Centre, Vector3 Size, Paint Paint)> boxes)
    {
        MeshBuilder b = new();
        foreach ((Vector3 centre, Vector3 size, Paint paint) in boxes)
        {
            Block(b, centre, size, paint, 0.1f);
        }

        return b.Build(20);
    }

    /// <summary>Leaves in a soft heap, with blossoms on top.</summary>
    public static void Bush(MeshBuilder b, Vector3 at, Vector3 radii, int sides, int seed, Paint? blossom = null)
    {
        Random chance = new(seed);
        List<Vector3[]> rings = [];
        foreach ((float y, float wide) in (ReadOnlySpan<(float, float)>)[(-0.8f, 0.55f), (-0.1f, 1), (0.6f, 0.75f), (1, 0.2f)])
        {
            rings.Add([.. Enumerable.Range(0, sides).Select(i =>
            {
                (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / sides);
                float rough = 0.85f + (0.3f * chance.NextSingle());
                return at + (new Vector3(cosine * wide * rough, y, sine * wide * rough) * radii);
            })]);
        }

        int mark = b.Mark;
        b.Loft(rings, true, (ring, corner) => ((ring * 3) + (corner * 2) + seed) % 5 is var pick && pick < 2 ? blossom ?? Blossom : pick == 2 ? blossom ?? BlossomDark : pick == 3 ? Leaf : LeafDark, endCap: true);
        b.TurnOutward(mark, at);
    }

    /// <summary>Clay turned on a wheel.</summary>
    public static void Jar(MeshBuilder b, Vector3 at, float high, int sides, Paint paint)
    {
        List<Vector3[]> rings = [];
        foreach ((float y, float radius) in sides > 4 ? (ReadOnlySpan<(float, float)>)[(0, 0.18f), (0.45f, 0.36f), (0.8f, 0.2f), (0.92f, 0.14f), (1, 0.2f)] : [(0, 0.2f), (0.5f, 0.36f), (1, 0.18f)])
        {
            rings.Add([.. Enumerable.Range(0, sides).Select(i => at + (new Vector3(MathF.Cos(i * MathF.Tau / sides) * radius, y, MathF.Sin(i * MathF.Tau / sides) * radius) * high))]);
        }

        int mark = b.Mark;
        b.Loft(rings, true, (_, _) => paint);
        b.TurnOutward(mark, p => at with { Y = p.Y });
        b.Add(sides > 4 ? Hole : paint, [.. rings[^1].Reverse()]);
        b.TurnOutward(b.Mark - 1, at);
    }
}
