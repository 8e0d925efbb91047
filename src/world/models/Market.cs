using System.Numerics;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>What is sold in the streets, and what it stands on. The origin lies on the ground in the middle; the front looks along z.</summary>
public static class Market
{
    // SPEED: from afar all of a sort look the same, and what is one mesh is drawn in one call.
    private static readonly Mesh[] s_farCrates = [Crates(0, isFine: false), Far((new(0, 0.3f, 0.1f), new(2, 0.65f, 1.2f), Timber), (new(-0.1f, 0.85f, 0), new(0.9f, 0.6f, 0.7f), Orange))];
    private static readonly Mesh s_farCart = Far((new(0, 0.65f, 0), new(1.3f, 0.8f, 2), Timber), (new(0, 2.25f, 0), new(1.7f, 0.2f, 2.2f), Cream));

    /// <summary>Jars of all sizes, as a potter puts them out.</summary>
    public static Mesh Jars() => WithCoarser(Jars(isFine: true), Jars(isFine: false), FarJars());

    private static Mesh FarJars()
    {
        MeshBuilder b = new();
        Jar(b, new(-0.6f, 0, -0.1f), 1.25f, 4, Pot);
        Jar(b, new(0.45f, 0, 0), 1.05f, 4, WallPale);
        return b.Build(20);
    }

    private static Mesh Jars(bool isFine)
    {
        MeshBuilder b = new();
        ReadOnlySpan<(float X, float Z, float High)> all = [(-0.7f, -0.1f, 1.25f), (0.05f, -0.25f, 0.95f), (0.65f, 0.05f, 1.1f), (-0.2f, 0.45f, 0.6f), (0.35f, 0.5f, 0.5f)];
        for (int i = 0; i < (isFine ? all.Length : 3); i++)
        {
            Jar(b, new(all[i].X, -0.05f, all[i].Z), all[i].High, isFine ? 7 : 4, i % 3 == 0 ? Pot : i % 3 == 1 ? Teal : WallPale);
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
                Block(b, new(0, 0.62f, 0), new(0.82f, 0.16f, 0.62f), Wares[(i + kind) % 4], 0.4f);
                Panel(b, new(0, 0.3f, 0.385f), 0.95f, 0.05f, Hole);
                Panel(b, new(0, 0.14f, 0.385f), 0.95f, 0.04f, Hole);
            }
        }

        b.Place = Matrix4x4.Identity;
        if (isFine)
        {
            Block(b, new(-0.6f, 0.32f, 0.85f), new(0.6f, 0.75f, 0.5f), Cloth, 0.35f);
            Block(b, new(-0.6f, 0.72f, 0.85f), new(0.34f, 0.14f, 0.28f), Wares[kind % 4]);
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
            (Paint ground, Paint pattern) = i switch { 0 => (Red, Cream), 1 => (Teal, Orange), _ => (BlossomDark, Straw) };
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
        Block(b, new(0, 1.2f, 0), new(1.1f, 0.45f, 1.8f), Wares[(kind * 2) + 1], 0.45f);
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
            Awning(b, new(0, 2.6f, -1.1f), 1.7f, 2.2f, paint, 1);
            Block(b, new(0.57f, 1.6f, 0.8f), new(0.08f, 1.5f, 0.08f), Timber);
            Block(b, new(-0.57f, 1.7f, -0.8f), new(0.08f, 1.7f, 0.08f), Timber);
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
        Sheet(b, new(-2.25f, 2.7f, -1.2f), 4.5f, 2.1f, kind % 2 == 0 ? Cream : Straw);
        if (!isFine)
        {
            Block(b, new(-1, 1.1f, 0.4f), new(1.8f, 0.4f, 0.8f), Wares[kind], 0.3f);
            Block(b, new(1, 1.1f, 0.4f), new(1.8f, 0.4f, 0.8f), Wares[kind + 2], 0.3f);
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
            Paint ware = Wares[(i + (kind * 3)) % Wares.Length];
            switch (kind)
            {
                case 0:
                    Block(b, new(x, 1, 0.4f), new(0.95f, 0.2f, 0.85f), Timber);
                    Block(b, new(x, 1.22f, 0.4f), new(0.85f, 0.34f, 0.75f), ware, 0.55f);
                    break;
                case 1:
                    for (int j = 0; j < 3; j++)
                    {
                        Block(b, new(x, 1.02f + (0.19f * j), 0.4f), new(0.9f, 0.18f, 0.75f - (0.08f * j)), Wares[(i + (j * 3)) % Wares.Length]);
                    }

                    Sheet(b, new(x - 0.45f, 2.6f, -0.9f), 0.8f, 1.2f, ware);
                    break;
                case 2:
                    Jar(b, new(x, 0.92f, 0.4f), 0.5f + (0.14f * (i % 3)), 6, i % 2 == 0 ? Pot : ware);
                    Jar(b, new(x + 0.1f, 0, 1.35f), 0.6f + (0.12f * (i % 2)), 6, Pot);
                    break;
                default:
                    Block(b, new(x, 1.02f, 0.4f), new(0.8f, 0.25f, 0.8f), Cloth, -0.1f);
                    Block(b, new(x, 1.3f, 0.4f), new(0.72f, 0.36f, 0.72f), ware, 0.9f);
                    break;
            }
        }

        return b.Build(20);
    }
}
