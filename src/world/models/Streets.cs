using System.Numerics;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>What fills the streets and yards of a town. The origin lies on the ground in the middle; the front looks along z.</summary>
public static class Streets
{
    private static readonly Paint s_stone = new(0xA9927A, 0.95f);
    private static readonly Paint s_pot = new(0xB5623A, 0.8f, 0.05f);
    private static readonly Paint s_earth = new(0x7A5236, 0.95f);
    private static readonly Paint s_straw = new(0xD9B160, 0.95f);
    private static readonly Paint s_blossom = new(0xC9347F, 0.8f);
    private static readonly Paint s_blossomDark = new(0x9B2463, 0.85f);
    private static readonly Paint s_lamp = new(0xFFB648, 0.5f, 0, 1);
    private static readonly Paint[] s_wares = [Orange, Red, s_straw, Green, Teal, Blue, Cream, s_blossom];

    // SPEED: from afar all of a sort look the same, and what is one mesh is drawn in one call.
    private static readonly Mesh s_farWall = Wall(0, isFine: false);
    private static readonly Mesh[] s_farCrates = [Crates(0, isFine: false), Far((new(0, 0.3f, 0.1f), new(2, 0.65f, 1.2f), Timber), (new(-0.1f, 0.85f, 0), new(0.9f, 0.6f, 0.7f), Orange))];
    private static readonly Mesh s_farCart = Far((new(0, 0.65f, 0), new(1.3f, 0.8f, 2), Timber), (new(0, 2.25f, 0), new(1.7f, 0.2f, 2.2f), Cream));
    private static readonly Mesh s_farWashing = WashingLine(0, isFine: false);
    private static readonly Mesh[] s_farGarden = [Garden(0, isFine: false), Far((new(0, -0.25f, 0), new(8, 0.8f, 5), Leaf))];

    /// <summary>A clay wall of six metres along x, higher than a bonnet.</summary>
    /// <param name="kind">0 is plain, 1 has a bush that blooms over it, 2 has half fallen, 3 has a door.</param>
    public static Mesh Wall(int kind) => WithCoarser(Wall(kind, isFine: true), kind is 0 or 2 ? s_farWall : Wall(kind, isFine: false));

    private static Mesh Wall(int kind, bool isFine)
    {
        const float half = 3;
        const float high = 1.5f;
        MeshBuilder b = new();
        Paint clay = kind switch { 1 => WallPale, 2 => s_stone, 3 => WallWarm, _ => Handwork.Wall };
        int pieces = !isFine ? 1 : kind == 2 ? 8 : 5;
        Random chance = new(kind + 3);
        List<Vector3[]> rings = [];
        for (int i = 0; i <= pieces; i++)
        {
            float x = (i * 2 * half / pieces) - half;
            float top = high + (isFine ? 0.12f * (chance.NextSingle() - 0.5f) : 0);
            top *= isFine && kind == 2 && i is > 2 and < 7 ? 0.45f + (0.2f * chance.NextSingle()) : 1;
            rings.Add([new(x, -0.7f, 0.3f), new(x, top, 0.21f), new(x, top, -0.21f), new(x, -0.7f, -0.3f)]);
        }

        b.Loft(rings, false, (_, _) => clay, startCap: true, endCap: true);
        b.TurnOutward(0, static p => new Vector3(p.X * 0.9f, 0, 0));
        if (!isFine)
        {
            if (kind == 1)
            {
                Bush(b, new(0.6f, 1.5f, 0), new(1.9f, 0.7f, 0.55f), 4, kind);
            }
            else if (kind == 3)
            {
                Block(b, new(0, 1.1f, 0), new(2.2f, 2.5f, 0.6f), clay);
            }

            return b.Build(20);
        }

        foreach (float side in (ReadOnlySpan<float>)[0, MathF.PI])
        {
            b.Place = Matrix4x4.CreateRotationY(side);
            BarePatch(b, new(-2.1f, 0.35f, 0.28f), 0.8f, kind + (int)side);
            BarePatch(b, new(1.9f, 0.8f, 0.26f), 0.5f, kind + (int)side + 1);
        }

        b.Place = Matrix4x4.Identity;
        switch (kind)
        {
            case 1:
                Bush(b, new(0.2f, 1.55f, 0.1f), new(1.1f, 0.65f, 0.5f), 6, 1);
                Bush(b, new(1.5f, 1.35f, 0.15f), new(0.9f, 0.6f, 0.5f), 6, 2);
                Bush(b, new(0.9f, 0.8f, 0.3f), new(0.8f, 0.6f, 0.3f), 6, 3);
                break;
            case 2:
                for (int i = 0; i < 5; i++)
                {
                    Block(b, new((i * 0.7f) - 0.9f, 0.1f, 0.55f + (0.25f * (i % 3))), new(0.45f, 0.3f, 0.35f), i % 2 == 0 ? s_stone : Brick, 0.2f);
                }

                break;
            case 3:
                Block(b, new(-0.95f, 1.1f, 0), new(0.5f, 2.5f, 0.7f), clay);
                Block(b, new(0.95f, 1.1f, 0), new(0.5f, 2.5f, 0.7f), clay);
                Block(b, new(0, 2.45f, 0), new(2.6f, 0.35f, 0.8f), Brick);
                Block(b, new(0, 1.1f, 0), new(1.5f, 2.3f, 0.46f), Teal);
                Panel(b, new(0, 1.1f, 0.24f), 0.05f, 2.2f, Hole);
                break;
        }

        return b.Build(20);
    }

    /// <summary>What is left of a small thing from afar: a few boxes.</summary>
    private static Mesh Far(params ReadOnlySpan<(Vector3 Centre, Vector3 Size, Paint Paint)> boxes)
    {
        MeshBuilder b = new();
        foreach ((Vector3 centre, Vector3 size, Paint paint) in boxes)
        {
            Block(b, centre, size, paint, 0.1f);
        }

        return b.Build(20);
    }

    /// <summary>Leaves in a soft heap, with blossoms on top.</summary>
    private static void Bush(MeshBuilder b, Vector3 at, Vector3 radii, int sides, int seed, Paint? blossom = null)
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
        b.Loft(rings, true, (ring, corner) => ((ring * 3) + (corner * 2) + seed) % 5 is var pick && pick < 2 ? blossom ?? s_blossom : pick == 2 ? blossom ?? s_blossomDark : pick == 3 ? Leaf : LeafDark, endCap: true);
        b.TurnOutward(mark, at);
    }

    /// <summary>Clay turned on a wheel.</summary>
    private static void Jar(MeshBuilder b, Vector3 at, float high, int sides, Paint paint)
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

    /// <summary>Jars of all sizes, as a potter puts them out.</summary>
    public static Mesh Jars() => WithCoarser(Jars(isFine: true), Jars(isFine: false), FarJars());

    private static Mesh FarJars()
    {
        MeshBuilder b = new();
        Jar(b, new(-0.6f, 0, -0.1f), 1.25f, 4, s_pot);
        Jar(b, new(0.45f, 0, 0), 1.05f, 4, WallPale);
        return b.Build(20);
    }

    private static Mesh Jars(bool isFine)
    {
        MeshBuilder b = new();
        ReadOnlySpan<(float X, float Z, float High)> all = [(-0.7f, -0.1f, 1.25f), (0.05f, -0.25f, 0.95f), (0.65f, 0.05f, 1.1f), (-0.2f, 0.45f, 0.6f), (0.35f, 0.5f, 0.5f)];
        for (int i = 0; i < (isFine ? all.Length : 3); i++)
        {
            Jar(b, new(all[i].X, -0.05f, all[i].Z), all[i].High, isFine ? 7 : 4, i % 3 == 0 ? s_pot : i % 3 == 1 ? Teal : WallPale);
        }

        return b.Build(45);
    }

    /// <summary>Crates of fruit, and a sack.</summary>
    public static Mesh Crates(int kind) => WithCoarser(Crates(kind, isFine: true), s_farCrates);

    private static Mesh Crates(int kind, bool isFine)
    {
        MeshBuilder b = new();
        ReadOnlySpan<(float X, float Y, float Z, float Turn)> all = [(-0.55f, 0, 0, 0.1f), (0.5f, 0, -0.1f, -0.15f), (-0.1f, 0.62f, -0.05f, 0.3f), (0.55f, 0, 0.95f, 0.6f)];
        for (int i = 0; i < all.Length; i++)
        {
            b.Place = Matrix4x4.CreateRotationY(all[i].Turn) * Matrix4x4.CreateTranslation(all[i].X, all[i].Y, all[i].Z);
            Block(b, new(0, 0.28f, 0), new(0.95f, 0.62f, 0.75f), i % 2 == 0 ? Timber : WallWarm);
            if (isFine)
            {
                Block(b, new(0, 0.62f, 0), new(0.82f, 0.16f, 0.62f), s_wares[(i + kind) % 4], 0.4f);
                Panel(b, new(0, 0.3f, 0.385f), 0.95f, 0.05f, Hole);
                Panel(b, new(0, 0.14f, 0.385f), 0.95f, 0.04f, Hole);
            }
        }

        b.Place = Matrix4x4.Identity;
        if (isFine)
        {
            Block(b, new(-0.6f, 0.32f, 0.85f), new(0.6f, 0.75f, 0.5f), Cloth, 0.35f);
            Block(b, new(-0.6f, 0.72f, 0.85f), new(0.34f, 0.14f, 0.28f), s_wares[kind % 4]);
        }

        return b.Build(20);
    }

    /// <summary>Carpets on a pole: they move in the wind.</summary>
    public static Mesh Carpets() => WithCoarser(Carpets(isFine: true), Carpets(isFine: false));

    private static Mesh Carpets(bool isFine)
    {
        const float high = 2.1f;
        MeshBuilder b = new();
        foreach (float x in (ReadOnlySpan<float>)[-2.2f, 2.2f])
        {
            Block(b, new(x, high / 2, 0), new(0.12f, high + 0.2f, 0.12f), Timber);
        }

        Block(b, new(0, high + 0.04f, 0), new(4.6f, 0.1f, 0.1f), Timber);
        for (int i = 0; i < 3; i++)
        {
            (Paint ground, Paint pattern) = i switch { 0 => (Red, Cream), 1 => (Teal, Orange), _ => (s_blossomDark, s_straw) };
            float x = -2.05f + (i * 1.42f);
            float drop = 1.55f + (0.15f * (i % 2));
            Sheet(b, new(x, high, 0), 1.25f, drop, ground);
            if (!isFine)
            {
                continue;
            }

            pattern = pattern with { HangsFrom = high };
            foreach (float side in (ReadOnlySpan<float>)[0.03f, -0.03f])
            {
                int mark = b.Mark;
                for (int j = 0; j < 3; j++)
                {
                    Vector3 at = new(x + 0.625f, high - (drop * (0.22f + (0.28f * j))), side);
                    b.Add(pattern, at + new Vector3(0, 0.2f, 0), at + new Vector3(-0.42f, 0, 0), at - new Vector3(0, 0.2f, 0), at + new Vector3(0.42f, 0, 0));
                }

                b.Add(pattern, new(x, high - drop, side), new(x + 1.25f, high - drop, side), new(x + 1.25f, high - drop + 0.12f, side), new(x, high - drop + 0.12f, side));
                b.TurnOutward(mark, new Vector3(0, 1, -side * 100));
            }
        }

        return b.Build(20);
    }

    /// <summary>A cart that somebody pushed here, with what he sells.</summary>
    public static Mesh Handcart(int kind) => WithCoarser(Handcart(kind, isFine: true), Handcart(kind, isFine: false), s_farCart);

    private static Mesh Handcart(int kind, bool isFine)
    {
        MeshBuilder b = new();
        Paint paint = kind % 2 == 0 ? Teal : Orange;
        Block(b, new(0, 0.85f, 0), new(1.3f, 0.4f, 2), paint);
        Block(b, new(0, 1.2f, 0), new(1.1f, 0.45f, 1.8f), s_wares[(kind * 2) + 1], 0.45f);
        int sides = isFine ? 10 : 5;
        foreach (float x in (ReadOnlySpan<float>)[-0.75f, 0.75f])
        {
            Vector3[] rim = [.. Enumerable.Range(0, sides).Select(i => new Vector3(x, 0.5f + (0.52f * MathF.Cos(i * MathF.Tau / sides)), 0.25f + (0.52f * MathF.Sin(i * MathF.Tau / sides))))];
            b.Add(Timber, rim);
            b.Add(Timber, [.. rim.Reverse()]);
            if (isFine)
            {
                Block(b, new(x, 0.5f, 0.25f), new(0.16f, 0.2f, 0.2f), Red);
            }
        }

        if (!isFine)
        {
            return b.Build(20);
        }

        foreach (float x in (ReadOnlySpan<float>)[-0.55f, 0.55f])
        {
            Block(b, new(x, 0.85f, -1.5f), new(0.08f, 0.08f, 1.2f), Timber);
            Block(b, new(x, 0.35f, -0.85f), new(0.1f, 0.8f, 0.1f), Timber);
            Block(b, new(x * 1.05f, 1.65f, 0.8f), new(0.07f, 1.5f, 0.07f), Timber);
            Block(b, new(x * 1.05f, 1.75f, -0.8f), new(0.07f, 1.7f, 0.07f), Timber);
        }

        Awning(b, new(0, 2.6f, -1.1f), 1.7f, 2.2f, paint);
        return b.Build(20);
    }

    /// <summary>Washing between two posts in a yard.</summary>
    public static Mesh WashingLine(int kind) => WithCoarser(WashingLine(kind, isFine: true), s_farWashing);

    private static Mesh WashingLine(int kind, bool isFine)
    {
        MeshBuilder b = new();
        Washing(b, default, 6, kind + 5, isFine);
        return b.Build(20);
    }

    /// <summary>Rows of green on dark earth, eight metres by five: what grows where somebody carries water.</summary>
    public static Mesh Garden(int kind) => WithCoarser(Garden(kind, isFine: true), s_farGarden);

    private static Mesh Garden(int kind, bool isFine)
    {
        const int rows = 5;
        MeshBuilder b = new();
        Block(b, new(0, -0.3f, 0), new(8, 0.8f, 5), s_earth, 0.03f);
        for (int i = 0; i < rows; i++)
        {
            float z = -1.9f + (i * 0.95f);
            Paint leaf = (i + kind) % 2 == 0 ? Leaf : LeafDark;
            for (int j = 0; j < (isFine ? 8 : 1); j++)
            {
                float wide = isFine ? 0.8f : 7.2f;
                float x = isFine ? -3.3f + (j * 0.94f) : 0;
                Block(b, new(x, 0.3f, z), new(wide, 0.45f + (0.12f * ((i + j + kind) % 3)), 0.55f), leaf, 0.35f);
                if (isFine && (i + (j * 2) + kind) % 4 == 0)
                {
                    Block(b, new(x + 0.1f, 0.55f, z + 0.1f), new(0.2f, 0.2f, 0.2f), kind == 0 ? Red : s_blossom);
                }
            }
        }

        return b.Build(20);
    }

    /// <summary>A tree with oranges in a painted tub.</summary>
    public static Mesh Planter() => WithCoarser(Planter(isFine: true), Planter(isFine: false), FarPlanter());

    private static Mesh FarPlanter()
    {
        const int sides = 5;
        MeshBuilder b = new();
        Block(b, new(0, 0.33f, 0), new(0.95f, 0.7f, 0.95f), Blue);
        Vector3[] Ring(float y, float radius) => [.. Enumerable.Range(0, sides).Select(i => new Vector3(radius * MathF.Cos(i * MathF.Tau / sides), y, radius * MathF.Sin(i * MathF.Tau / sides)))];
        int mark = b.Mark;
        b.Loft([Ring(0.7f, 0.06f), Ring(1.3f, 0.1f), Ring(2, 0.85f), Ring(2.75f, 0.25f)], true, static (i, _) => i == 0 ? Timber : LeafDark, endCap: true);
        b.TurnOutward(mark, static p => new Vector3(0, p.Y, 0));
        return b.Build(20);
    }

    private static Mesh Planter(bool isFine)
    {
        MeshBuilder b = new();
        Block(b, new(0, 0.33f, 0), new(0.95f, 0.7f, 0.95f), Blue, -0.15f);
        Block(b, new(0, 1.05f, 0), new(0.14f, 0.9f, 0.14f), Timber);
        Bush(b, new(0, 2, 0), new(0.85f, 0.75f, 0.85f), isFine ? 8 : 5, 9, LeafDark);
        if (isFine)
        {
            for (int i = 0; i < 7; i++)
            {
                (float sine, float cosine) = MathF.SinCos(i * 2.4f);
                Block(b, new(cosine * 0.78f, 1.7f + (0.12f * i), sine * 0.78f), new(0.17f, 0.17f, 0.17f), Orange);
            }
        }

        return b.Build(50);
    }

    /// <summary>A well with its winch, under a roof.</summary>
    public static Mesh Well() => WithCoarser(Well(isFine: true), Well(isFine: false));

    private static Mesh Well(bool isFine)
    {
        MeshBuilder b = new();
        int sides = isFine ? 10 : 6;
        Vector3[] Ring(float y, float radius) => [.. Enumerable.Range(0, sides).Select(i => new Vector3(radius * MathF.Cos(i * MathF.Tau / sides), y, radius * MathF.Sin(i * MathF.Tau / sides)))];
        b.Loft([Ring(-0.5f, 1.35f), Ring(0.95f, 1.25f), Ring(0.95f, 0.9f)], true, (ring, corner) => ring == 1 ? WallPale : corner % 2 == 0 ? s_stone : Handwork.Wall);
        b.TurnOutward(0, static p => new Vector3(p.X * 0.8f, 0.3f, p.Z * 0.8f));
        b.Add(Hole, [.. Ring(0.8f, 0.95f).Reverse()]);
        b.TurnOutward(b.Mark - 1, Vector3.Zero);
        foreach (float x in (ReadOnlySpan<float>)[-1.1f, 1.1f])
        {
            Block(b, new(x, 1.6f, 0), new(0.18f, 1.9f, 0.18f), Timber);
        }

        int mark = b.Mark;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            b.Add(Teal, new(-1.6f, 3.1f, 0), new(1.6f, 3.1f, 0), new(1.6f, 2.4f, side * 1.15f), new(-1.6f, 2.4f, side * 1.15f));
        }

        b.TurnOutward(mark, new Vector3(0, 1, 0));
        mark = b.Mark;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            b.Add(Timber, new(-1.6f, 3.05f, 0), new(1.6f, 3.05f, 0), new(1.6f, 2.35f, side * 1.15f), new(-1.6f, 2.35f, side * 1.15f));
        }

        b.TurnOutward(mark, new Vector3(0, 9, 0));
        if (isFine)
        {
            Block(b, new(0, 2.1f, 0), new(2.2f, 0.22f, 0.22f), WallWarm);
            Block(b, new(0, 1.65f, 0), new(0.03f, 0.8f, 0.03f), Dark);
            Block(b, new(0, 1.2f, 0), new(0.42f, 0.42f, 0.42f), Rust, -0.15f);
            Block(b, new(1.75f, 0.22f, 0.8f), new(0.5f, 0.5f, 0.5f), Rust, -0.15f);
        }

        return b.Build(20);
    }

    /// <summary>An open market stall, 5 metres wide.</summary>
    /// <param name="kind">0 sells fruit, 1 cloth, 2 pots, 3 spices.</param>
    public static Mesh Stall(int kind) => WithCoarser(Stall(kind, isFine: true), Stall(kind, isFine: false), Far((new(0, 0.5f, 0.4f), new(4.4f, 1, 1.1f), Cloth), (new(0, 2.75f, 0.3f), new(5.4f, 0.3f, 3.2f), RoofOf(kind))));

    private static Paint RoofOf(int stall) => stall switch { 0 => Teal, 1 => Orange, 2 => Red, _ => Blue };

    private static Mesh Stall(int kind, bool isFine)
    {
        MeshBuilder b = new();
        Paint roof = RoofOf(kind);
        foreach (float x in (ReadOnlySpan<float>)[-2.3f, 2.3f])
        {
            Block(b, new(x, 1.2f, 1.4f), new(0.14f, 2.4f, 0.14f), Timber);
            Block(b, new(x, 1.5f, -1.2f), new(0.14f, 3, 0.14f), Timber);
        }

        Awning(b, new(0, 3.05f, -1.3f), 5.4f, 3.2f, roof);
        Block(b, new(0, 0.45f, 0.4f), new(4.4f, 0.95f, 1.1f), Cloth);
        Sheet(b, new(-2.25f, 2.7f, -1.2f), 4.5f, 2.1f, kind % 2 == 0 ? Cream : s_straw);
        if (!isFine)
        {
            Block(b, new(-1, 1.1f, 0.4f), new(1.8f, 0.4f, 0.8f), s_wares[kind], 0.3f);
            Block(b, new(1, 1.1f, 0.4f), new(1.8f, 0.4f, 0.8f), s_wares[kind + 2], 0.3f);
            return b.Build(20);
        }

        // Cloth hangs over the table, and in points from the roof's edge.
        for (int i = 0; i < 5; i++)
        {
            Panel(b, new(-1.76f + (i * 0.88f), 0.6f, 0.97f), 0.88f, 0.62f, i % 2 == 0 ? roof : Cream);
        }

        for (int i = 0; i < 9; i++)
        {
            float x = -2.7f + (i * 0.6f);
            Paint paint = (i % 2 == 0 ? Cream : roof) with { HangsFrom = 2.45f };
            b.Add(paint, new(x, 2.44f, 1.92f), new(x + 0.3f, 2.1f, 1.92f), new(x + 0.6f, 2.44f, 1.92f));
            b.Add(paint, new(x + 0.6f, 2.44f, 1.92f), new(x + 0.3f, 2.1f, 1.92f), new(x, 2.44f, 1.92f));
        }

        for (int i = 0; i < 4; i++)
        {
            float x = -1.65f + (i * 1.1f);
            Paint ware = s_wares[(i + (kind * 3)) % s_wares.Length];
            switch (kind)
            {
                case 0:
                    Block(b, new(x, 1, 0.4f), new(0.95f, 0.2f, 0.85f), Timber);
                    Block(b, new(x, 1.22f, 0.4f), new(0.85f, 0.34f, 0.75f), ware, 0.55f);
                    break;
                case 1:
                    for (int j = 0; j < 3; j++)
                    {
                        Block(b, new(x, 1.02f + (0.19f * j), 0.4f), new(0.9f, 0.18f, 0.75f - (0.08f * j)), s_wares[(i + (j * 3)) % s_wares.Length]);
                    }

                    Sheet(b, new(x - 0.45f, 2.6f, -0.9f), 0.8f, 1.2f, ware);
                    break;
                case 2:
                    Jar(b, new(x, 0.92f, 0.4f), 0.5f + (0.14f * (i % 3)), 6, i % 2 == 0 ? s_pot : ware);
                    Jar(b, new(x + 0.1f, 0, 1.35f), 0.6f + (0.12f * (i % 2)), 6, s_pot);
                    break;
                default:
                    Block(b, new(x, 1.02f, 0.4f), new(0.8f, 0.25f, 0.8f), Cloth, -0.1f);
                    Block(b, new(x, 1.3f, 0.4f), new(0.72f, 0.36f, 0.72f), ware, 0.9f);
                    break;
            }
        }

        return b.Build(20);
    }

    /// <summary>One of the two clay towers between which a road enters the town.</summary>
    public static Mesh GateTower() => WithCoarser(GateTower(isFine: true), GateTower(isFine: false));

    private static Mesh GateTower(bool isFine)
    {
        const float high = 8.4f;
        MeshBuilder b = new();
        Block(b, new(0, (high / 2) - 0.5f, 0), new(2.9f, high + 1, 2.9f), Handwork.Wall, 0.2f);
        Block(b, new(0, 0.2f, 0), new(3.2f, 1.8f, 3.2f), Base);
        Block(b, new(0, high, 0), new(2.8f, 0.5f, 2.8f), Base);
        if (!isFine)
        {
            Dome(b, new(0, high + 0.2f, 0), 1, 5, Teal);
            return b.Build(20);
        }

        Dome(b, new(0, high + 0.2f, 0), 1, 10, Teal);
        Block(b, new(0, high + 1.6f, 0), new(0.1f, 0.9f, 0.1f), Orange);
        for (int side = 0; side < 4; side++)
        {
            b.Place = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
            for (int i = -1; i <= 1; i += 2)
            {
                Block(b, new(i * 1.1f, high + 0.5f, 1.1f), new(0.6f, 0.6f, 0.6f), Handwork.Wall);
            }

            // A band of tiles, a slit for the guard, and what the years have done.
            Panel(b, new(0, 6.6f, 1.27f), 2.2f, 0.7f, Teal);
            for (int i = -1; i <= 1; i++)
            {
                Vector3 at = new(i * 0.7f, 6.6f, 1.285f);
                b.Add(i == 0 ? Orange : Cream, at - new Vector3(0, 0.27f, 0), at + new Vector3(0.27f, 0, 0), at + new Vector3(0, 0.27f, 0), at - new Vector3(0.27f, 0, 0));
            }

            Panel(b, new(0, 4.6f, 1.36f), 0.35f, 1.3f, Hole);
            BarePatch(b, new(side % 2 == 0 ? -0.5f : 0.4f, 2.5f, 1.43f), 0.6f, side);
        }

        b.Place = Matrix4x4.Identity;
        return b.Build(20);
    }

    /// <summary>What joins them over the road, 15 metres along x: clay on a vault, with flags below.</summary>
    public static Mesh GateArch() => WithCoarser(GateArch(isFine: true), GateArch(isFine: false));

    private static Mesh GateArch(bool isFine)
    {
        const float half = 7.5f;
        const float top = 7.9f;
        MeshBuilder b = new();
        int pieces = isFine ? 12 : 4;
        float UnderAt(float x) => 6.7f - (1.5f * MathF.Pow(MathF.Abs(x) / half, 3));
        List<Vector3[]> rings = [];
        for (int i = 0; i <= pieces; i++)
        {
            float x = ((float)i / pieces * 2 * half) - half;
            rings.Add([new(x, UnderAt(x), 0.6f), new(x, top, 0.6f), new(x, top, -0.6f), new(x, UnderAt(x), -0.6f)]);
        }

        b.Loft(rings, true, static (_, side) => side == 1 ? Base : side == 3 ? WallWarm : Handwork.Wall);
        b.TurnOutward(0, p => new Vector3(p.X, (UnderAt(p.X) + top) / 2, 0));
        foreach (float side in (ReadOnlySpan<float>)[0, MathF.PI])
        {
            b.Place = Matrix4x4.CreateRotationY(side);
            Panel(b, new(0, 7.55f, 0.62f), 13.6f, 0.4f, Teal);

            // The sun over the road: whoever has come through the desert knows it.
            Vector3[] sun = [.. Enumerable.Range(0, 10).Select(static i => new Vector3(0.75f * MathF.Cos(i * MathF.Tau / 10), 7.75f + (0.75f * MathF.Sin(i * MathF.Tau / 10)), 0.7f))];
            b.Add(Orange, sun);
            for (int i = -6; i <= 6 && isFine; i++)
            {
                Vector3 at = new(i * 1.03f, 7.55f, 0.64f);
                if (i != 0)
                {
                    b.Add(i % 2 == 0 ? Cream : Orange, at - new Vector3(0, 0.16f, 0), at + new Vector3(0.3f, 0, 0), at + new Vector3(0, 0.16f, 0), at - new Vector3(0.3f, 0, 0));
                }
            }
        }

        b.Place = Matrix4x4.Identity;
        for (int i = 0; i < 13; i++)
        {
            float x = -5.7f + (i * 0.95f);
            float y = UnderAt(x) + 0.05f;
            Paint paint = s_wares[i * 3 % 7] with { HangsFrom = y };
            b.Add(paint, new(x - 0.3f, y, 0), new(x, y - 0.8f, 0), new(x + 0.3f, y, 0));
            b.Add(paint, new(x + 0.3f, y, 0), new(x, y - 0.8f, 0), new(x - 0.3f, y, 0));
        }

        return b.Build(20);
    }

    /// <summary>Something light that hangs over a street from roof to roof, 20 metres along x: scale it to the street. Its poles reach down to the lowest roofs.</summary>
    /// <param name="kind">0 for flags, 1 for lamps, 2 for wires.</param>
    public static Mesh Garland(int kind) => WithCoarser(Garland(kind, isFine: true), Garland(kind, isFine: false));

    private static Mesh Garland(int kind, bool isFine)
    {
        const float high = 7.8f;
        const float lowestRoof = 3.5f;
        const float half = 10;
        MeshBuilder b = new();
        float sag = kind == 2 ? 0.9f : 1.5f;

        // Thinner ones would fall apart into dots where edges are not smoothed.
        float thick = kind == 2 ? 0.045f : 0.035f;
        float HeightAt(float x) => high - (sag * (1 - (x * x / (half * half))));
        void Line(int pieces, float lower)
        {
            for (int i = 0; i < pieces; i++)
            {
                float from = ((float)i / pieces * 2 * half) - half;
                float to = from + (2 * half / pieces);
                int mark = b.Mark;
                Vector3 a = new(from, HeightAt(from) - lower, 0);
                Vector3 c = new(to, HeightAt(to) - lower, 0);
                Vector3 up = new(0, thick, 0);
                Vector3 side = new(0, 0, thick);
                b.Add(Dark, a + up, c + up, c + side, a + side);
                b.Add(Dark, a + side, c + side, c - side, a - side);
                b.Add(Dark, a - side, c - side, c + up, a + up);
                b.TurnOutward(mark, p => new Vector3(p.X, HeightAt(p.X) - lower, 0));
            }
        }

        foreach (float x in (ReadOnlySpan<float>)[-half, half])
        {
            Block(b, new(x, (high + lowestRoof) / 2, 0), new(0.13f, high - lowestRoof + 0.3f, 0.13f), Timber);
        }

        Line(isFine ? 8 : 4, 0);
        if (kind == 2)
        {
            Line(isFine ? 8 : 4, 0.5f);
            if (isFine)
            {
                Block(b, new(-half, high - 0.25f, 0), new(0.1f, 0.1f, 1.1f), Timber);
                Block(b, new(half, high - 0.25f, 0), new(0.1f, 0.1f, 1.1f), Timber);
            }

            return b.Build(20);
        }

        int pieces = kind == 0 ? 22 : 10;
        for (int i = 0; i < pieces; i++)
        {
            float x = ((i + 0.5f) / pieces * 2 * half) - half;
            float y = HeightAt(x);
            if (kind == 0)
            {
                Paint paint = s_wares[(i * 3) % 7] with { HangsFrom = y };
                Vector3 left = new(x - 0.32f, HeightAt(x - 0.32f), 0);
                Vector3 right = new(x + 0.32f, HeightAt(x + 0.32f), 0);
                Vector3 tip = new(x, y - 0.85f, 0);
                b.Add(paint, left, tip, right);
                b.Add(paint, right, tip, left);
            }
            else
            {
                Block(b, new(x, y - 0.42f, 0), new(0.34f, 0.42f, 0.34f), s_lamp, 0.3f);
                if (isFine)
                {
                    Block(b, new(x, y - 0.15f, 0), new(0.2f, 0.16f, 0.2f), Dark);
                }
            }
        }

        return b.Build(20);
    }

    /// <summary>Cloth that shades a lane between two houses, 6 metres along x: scale it to the lane.</summary>
    public static Mesh ShadeCloth(int kind) => WithCoarser(ShadeCloth(kind, isFine: true), ShadeCloth(kind, isFine: false));

    private static Mesh ShadeCloth(int kind, bool isFine)
    {
        const float high = 3.45f;
        const float half = 3;
        MeshBuilder b = new();
        int along = isFine ? 6 : 2;
        int across = isFine ? 4 : 2;
        Paint paint = kind switch { 0 => Orange, 1 => Teal, _ => Red };
        float HeightAt(float x, float z) => high - (0.55f * (1 - (x * x / (half * half)))) + (0.12f * MathF.Sin(z * 2));
        for (int i = 0; i < along; i++)
        {
            for (int j = 0; j < across; j++)
            {
                float x = (i * 2 * half / along) - half;
                float next = x + (2 * half / along);
                float z = (j * 4f / across) - 2;
                float further = z + (4f / across);
                Paint stripe = (j % 2 == 0 ? paint : Cream) with { HangsFrom = high + 0.4f };
                Vector3 a = new(x, HeightAt(x, z), z);
                Vector3 c = new(x, HeightAt(x, further), further);
                Vector3 d = new(next, HeightAt(next, further), further);
                Vector3 e = new(next, HeightAt(next, z), z);
                b.Add(stripe, a, c, d, e);
                Vector3 down = new(0, -0.03f, 0);
                b.Add(stripe, e + down, d + down, c + down, a + down);
            }
        }

        return b.Build(50);
    }
}
