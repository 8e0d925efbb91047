using System.Numerics;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>What people put up for those who drive by. The origin lies on the ground in the middle; the front looks along z.</summary>
public static class Roadside
{
    /// <summary>A board of 12 metres with a painted sun over dunes: it sells nothing but the way on.</summary>
    public static Mesh Billboard(int kind)
    {
        MeshBuilder b = new();
        foreach (float x in (ReadOnlySpan<float>)[-4, 4])
        {
            Block(b, new(x, 2.4f, 0), new(0.3f, 6.8f, 0.3f), Timber);
            Block(b, new(x, 2, -0.9f), new(0.2f, 5, 0.2f), Timber);
        }

        Block(b, new(0, 5.8f, 0), new(12, 4.6f, 0.3f), Timber, overhangs: true);
        AddBack(b);
        Block(b, new(0, 5.8f, 0.16f), new(11.6f, 4.2f, 0.1f), kind % 2 == 0 ? new Paint(0x1E8C97) : new Paint(0xF0B35A));
        MeshBuilder picture = b;
        Vector3[] Fan(float x, float y, float radius, int corners) => [.. Enumerable.Range(0, corners).Select(i => new Vector3(x + (radius * MathF.Cos(i * MathF.Tau / corners)), y + (radius * MathF.Sin(i * MathF.Tau / corners)), 0.24f))];
        int mark = b.Mark;
        if (kind % 3 == 2)
        {
            // Arrows: a bend is near, or something worth the way.
            for (int i = 0; i < 3; i++)
            {
                float x = -3.6f + (i * 3.2f);
                Chevron(b, new(x, 5.8f, 0.24f), 1.4f, Cream);
            }
        }
        else
        {
            picture.Add(Orange, Fan(2.6f, 6.4f, 1.15f, 14));
            picture.Add(kind % 2 == 0 ? Cream : Red, new(-5.8f, 3.75f, 0.25f), new(5.8f, 3.75f, 0.25f), new(5.8f, 4.9f, 0.25f), new(2.6f, 5.9f, 0.25f), new(-1, 4.5f, 0.25f), new(-3.4f, 5.4f, 0.25f), new(-5.8f, 4.3f, 0.25f));
        }

        b.TurnOutward(mark, new Vector3(0, 5.8f, -20));
        return b.Build(20);
    }

    /// <summary>Those who come the other way see weathered boards, their rails, and a sun that somebody painted there.</summary>
    private static void AddBack(MeshBuilder b)
    {
        const int boards = 12;
        b.Place = Matrix4x4.CreateRotationY(MathF.PI);
        for (int i = 0; i < boards; i++)
        {
            Paint wood = (i * 5 % 4) switch { 0 => WallWarm, 1 => Wall, 2 => Base, _ => WallPale };
            Panel(b, new(i - (boards / 2) + 0.5f, 5.8f + (0.05f * (i % 3)), 0.18f), 0.93f, 4.3f, wood);
        }

        Vector3[] sun = new Vector3[12];
        for (int i = 0; i < sun.Length; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / sun.Length);
            sun[i] = new Vector3(1.35f * cosine, 5.8f + (1.35f * sine), 0.21f);
        }

        b.Add(Orange, sun);
        foreach (float y in (ReadOnlySpan<float>)[4.1f, 7.5f])
        {
            Block(b, new(0, y, 0.28f), new(11.8f, 0.2f, 0.16f), Timber);
        }

        b.Place = Matrix4x4.Identity;
    }

    /// <summary>A stretch of wooden fence, six metres towards x.</summary>
    public static Mesh Fence()
    {
        MeshBuilder b = new();
        foreach (float x in (ReadOnlySpan<float>)[-3, 0])
        {
            Block(b, new(x, 0.5f, 0), new(0.18f, 1.5f, 0.18f), Timber);
        }

        Block(b, new(0, 1.0f, 0.08f), new(6, 0.16f, 0.07f), Base);
        Block(b, new(0, 0.55f, 0.08f), new(6, 0.16f, 0.07f), Base);
        return b.Build(20);
    }

    /// <summary>A sign that shows a bend to those who come towards it.</summary>
    public static Mesh BendSign(bool isToRight)
    {
        MeshBuilder b = new();
        Block(b, new(0, 0.7f, 0), new(0.14f, 2, 0.14f), Dark);
        Block(b, new(0, 1.7f, 0), new(1.7f, 1.1f, 0.1f), Cream);
        int mark = b.Mark;
        b.Place = isToRight ? Matrix4x4.CreateScale(-1, 1, 1) : Matrix4x4.Identity;
        Chevron(b, new(-0.55f, 1.7f, 0.07f), 0.42f, Red);
        Chevron(b, new(0.05f, 1.7f, 0.07f), 0.42f, Red);
        b.TurnOutward(mark, new Vector3(0, 1.7f, -9));
        return b.Build(20);
    }

    /// <summary>Two wires that sag between the arms of two poles, 48 metres towards z. From afar they are thicker: thin ones fall apart into dots where edges are not smoothed.</summary>
    public static Mesh Wire() => WithCoarser(Wire(6, 0.085f), Wire(5, 0.16f), Wire(4, 0.3f));

    private static Mesh Wire(int pieces, float thick)
    {
        const float half = 24;
        const float high = 7.6f;
        const float sag = 1.1f;
        Paint grey = new(0x4A3B38, 0.9f);
        MeshBuilder b = new();
        Vector3[] edges = [new(0, thick, 0), new(thick, -thick / 2, 0), new(-thick, -thick / 2, 0)];
        foreach (float x in (ReadOnlySpan<float>)[-1.05f, 1.05f])
        {
            Vector3 At(float z) => new(x, high - (sag * (1 - (z * z / (half * half)))), z);
            int mark = b.Mark;
            b.Loft([.. Enumerable.Range(0, pieces + 1).Select(piece => Array.ConvertAll(edges, edge => At(half * ((2f * piece / pieces) - 1)) + edge))], true, (_, _) => grey);
            b.TurnOutward(mark, p => At(p.Z));
        }

        // Round: edges of light and shade would alternate from pixel to pixel.
        return b.Build(180);
    }

    /// <summary>A wooden ramp for those in a hurry: 13 metres long, 6 wide, 2.6 high, driven towards z. Boards close its sides and its back, or cars would get stuck below.</summary>
    public static Mesh Ramp()
    {
        const float foot = -1.2f;
        MeshBuilder b = new();
        Vector2[] rise = [new(-6.5f, -0.25f), new(-3.5f, 0.35f), new(0, 1.15f), new(3.5f, 2.05f), new(6.5f, 2.75f)];
        for (int i = 0; i + 1 < rise.Length; i++)
        {
            (Vector2 from, Vector2 to) = (rise[i], rise[i + 1]);
            int mark = b.Mark;
            Paint paint = i % 2 == 0 ? Orange : Cream;
            b.Add(paint, new(-3, from.Y, from.X), new(-3, to.Y, to.X), new(3, to.Y, to.X), new(3, from.Y, from.X));
            b.TurnOutward(mark, new Vector3(0, -9, 0));
            mark = b.Mark;
            foreach (float x in (ReadOnlySpan<float>)[3, -3])
            {
                b.Add(Timber, new(x, from.Y, from.X), new(x, to.Y, to.X), new(x, to.Y - 0.4f, to.X), new(x, from.Y - 0.4f, from.X));
                b.Add(WallWarm, new(x, from.Y - 0.4f, from.X), new(x, to.Y - 0.4f, to.X), new(x, foot, to.X), new(x, foot, from.X));
            }

            b.TurnOutward(mark, new Vector3(0, from.Y, from.X));
        }

        int back = b.Mark;
        b.Add(WallWarm, new(-3, 2.75f, 6.5f), new(3, 2.75f, 6.5f), new(3, foot, 6.5f), new(-3, foot, 6.5f));
        b.TurnOutward(back, Vector3.Zero);

        Block(b, new(0, 2.5f, 6.5f), new(6.1f, 0.5f, 0.3f), Timber);
        foreach (float x in (ReadOnlySpan<float>)[-2.7f, 0, 2.7f])
        {
            Block(b, new(x, 1, 6.5f), new(0.3f, 3, 0.2f), Timber);
        }

        foreach (float z in (ReadOnlySpan<float>)[-0.2f, 3.1f, 6.3f])
        {
            Block(b, new(0, 0.15f + (z * 0.12f), z), new(6.16f, 1.8f + (z * 0.25f), 0.25f), Timber);
        }

        return b.Build(14);
    }

    /// <summary>Twelve metres of a bridge's roadway towards z, its surface at height 0.</summary>
    public static Mesh Bridge()
    {
        MeshBuilder b = new();
        b.Box(new(0, -0.35f, 0), new(10.6f, 0.7f, 12.1f), 0.02f, Asphalt);
        foreach (float x in (ReadOnlySpan<float>)[-5.2f, 5.2f])
        {
            Block(b, new(x, 0.15f, 0), new(0.5f, 0.9f, 12.1f), Wall);
            Block(b, new(x, 1.15f, 0), new(0.16f, 0.16f, 12.1f), Red);

            // No deeper: cars pass below on the tracks of dry rivers.
            Block(b, new(x * 0.93f, -1, 0), new(0.5f, 0.8f, 12.1f), WallWarm);
            for (int i = 0; i < 4; i++)
            {
                Block(b, new(x, 0.8f, -4.5f + (i * 3)), new(0.16f, 0.9f, 0.16f), Red);
            }
        }

        Block(b, new(0, 0.01f, 0), new(0.18f, 0.02f, 6), new Paint(0xF5B340));
        foreach (float x in (ReadOnlySpan<float>)[-3.7f, 3.7f])
        {
            Block(b, new(x, 0.01f, 0), new(0.16f, 0.02f, 12), Cream);
        }

        return b.Build(20);
    }

    /// <summary>A pier under a bridge, its top at height 0, 30 metres deep: scale it to the ground.</summary>
    public static Mesh Pier()
    {
        MeshBuilder b = new();
        Block(b, new(0, -1.6f, 0), new(9.6f, 1.4f, 2.2f), Wall);
        foreach (float x in (ReadOnlySpan<float>)[-3.2f, 3.2f])
        {
            Block(b, new(x, -16, 0), new(1.5f, 28, 1.5f), Wall);
        }

        return b.Build(20);
    }

    /// <summary>An arrow head that points to x, from its lower left notch.</summary>
    private static void Chevron(MeshBuilder b, Vector3 at, float half, Paint paint)
    {
        Vector3 thick = new(half * 0.8f, 0, 0);
        Vector3 tip = at + new Vector3(half, 0, 0);
        b.Add(paint, at - new Vector3(0, half, 0), at - new Vector3(0, half, 0) + thick, tip + thick, tip);
        b.Add(paint, at + new Vector3(0, half, 0), at + new Vector3(0, half, 0) + thick, tip + thick, tip);
    }
}
