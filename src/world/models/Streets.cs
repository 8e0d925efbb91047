using System.Numerics;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>What stands and hangs over the streets of a town. The origin lies on the ground in the middle, x leads across the street.</summary>
public static class Streets
{
    private static readonly Paint s_lamp = new(0xFFB648, 0.5f, 0, 1);

    /// <summary>One of the two clay towers between which a road enters the town.</summary>
    public static Mesh GateTower() => WithCoarser(GateTower(isFine: true), GateTower(isFine: false));

    private static Mesh GateTower(bool isFine)
    {
        const float high = 8.4f;
        MeshBuilder b = new();
        Block(b, new(0, (high / 2) - 0.5f, 0), new(2.9f, high + 1, 2.9f), Handwork.Wall, 0.2f);
        Block(b, new(0, 0.2f, 0), new(3.2f, 1.8f, 3.2f), Base);
        Block(b, new(0, high, 0), new(2.8f, 0.5f, 2.8f), Base, overhangs: true);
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
            Paint paint = Wares[i * 3 % 7] with { HangsFrom = y };
            b.Add(paint, new(x - 0.3f, y, 0), new(x, y - 0.8f, 0), new(x + 0.3f, y, 0));
            b.Add(paint, new(x + 0.3f, y, 0), new(x, y - 0.8f, 0), new(x - 0.3f, y, 0));
        }

        return b.Build(20);
    }

    /// <summary>Something light that hangs over a street from roof to roof, 20 metres along x: scale it to the street. Its poles reach down to the lowest roofs.</summary>
    /// <param name="kind">0 for flags, 1 for lamps, 2 for wires.</param>
    public static Mesh Garland(int kind) => WithCoarser(Garland(kind, 8, 0.048f), Garland(kind, 4, 0.1f), Garland(kind, 3, kind == 2 ? 0.26f : 0.13f));

    /// <param name="pieces">Of the line from end to end.</param>
    /// <param name="thick">Metres. From afar a thinner line would fall apart into dots where edges are not smoothed.</param>
    private static Mesh Garland(int kind, int pieces, float thick)
    {
        const float high = 7.8f;
        const float lowestRoof = 3.5f;
        const float half = 10;
        MeshBuilder b = new();
        bool isFine = pieces == 8;
        bool isFar = pieces == 3;
        float sag = kind == 2 ? 0.9f : 1.5f;
        float HeightAt(float x) => high - (sag * (1 - (x * x / (half * half))));
        void Line(float lower)
        {
            Vector3[] edges = [new(0, thick, 0), new(0, -thick / 2, thick / 2), new(0, -thick / 2, -thick / 2)];
            Vector3 At(float x) => new(x, HeightAt(x) - lower, 0);
            int mark = b.Mark;
            b.Loft([.. Enumerable.Range(0, pieces + 1).Select(piece => Array.ConvertAll(edges, edge => At(half * ((2f * piece / pieces) - 1)) + edge))], true, static (_, _) => Dark);
            b.TurnOutward(mark, p => At(p.X));
        }

        foreach (float x in (ReadOnlySpan<float>)[-half, half])
        {
            Block(b, new(x, (high + lowestRoof) / 2, 0), new(0.13f, high - lowestRoof + 0.3f, 0.13f), Timber);
        }

        Line(0);
        if (kind == 2)
        {
            if (!isFar)
            {
                Line(0.5f);
            }

            if (isFine)
            {
                Block(b, new(-half, high - 0.25f, 0), new(0.1f, 0.1f, 1.1f), Timber);
                Block(b, new(half, high - 0.25f, 0), new(0.1f, 0.1f, 1.1f), Timber);
            }

            return b.Build(20);
        }

        // Half as many from afar, and each twice as wide.
        int count = (kind == 0 ? 22 : 10) / (isFar ? 2 : 1);
        float wide = isFar ? 2 : 1;
        for (int i = 0; i < count; i++)
        {
            float x = ((i + 0.5f) / count * 2 * half) - half;
            float y = HeightAt(x);
            if (kind == 0)
            {
                Paint paint = Wares[(i * 3) % 7] with { HangsFrom = y };
                Vector3 left = new(x - (0.32f * wide), HeightAt(x - (0.32f * wide)), 0);
                Vector3 right = new(x + (0.32f * wide), HeightAt(x + (0.32f * wide)), 0);
                Vector3 tip = new(x, y - 0.85f, 0);
                b.Add(paint, left, tip, right);
                b.Add(paint, right, tip, left);
            }
            else
            {
                Block(b, new(x, y - 0.42f, 0), new(0.34f * wide, 0.42f, 0.34f), s_lamp, 0.3f);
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
