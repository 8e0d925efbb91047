using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World.Models;

/// <summary>What people built along the road. The origin lies on the ground in the middle; the front looks along z.</summary>
public static class Buildings
{
    private static readonly Paint s_plaster = new(0xEBCFA8, 0.95f);
    private static readonly Paint s_plasterShade = new(0xC98B5E, 0.95f);
    private static readonly Paint s_timber = new(0x6E4428, 0.9f);
    private static readonly Paint s_metal = new(0x9AA3A3, 0.45f, 0.35f);
    private static readonly Paint s_glass = new(0x16242B, 0.05f, 1);
    private static readonly Paint s_dark = new(0x24262A, 0.8f, 0.05f);
    private static readonly Paint s_red = new(0xC23B22, 0.5f, 0.2f);
    private static readonly Paint s_teal = new(0x15808A, 0.5f, 0.2f);
    private static readonly Paint s_cream = new(0xF3EBDD, 0.6f, 0.1f);

    /// <summary>A flat-roofed shop with a canopy over two pumps, about 18 by 15 metres.</summary>
    public static Mesh FuelStop()
    {
        MeshBuilder builder = new();
        AddShop(builder);
        AddCanopy(builder);
        foreach (float x in (ReadOnlySpan<float>)[-2.4f, 2.4f])
        {
            builder.Box(new(x, 0.12f, 6.4f), new(1.5f, 0.3f, 2.6f), 0.05f, s_cream);
            builder.Box(new(x, 1.05f, 6.4f), new(0.62f, 1.6f, 0.9f), 0.08f, s_red);
            builder.Box(new(x, 1.45f, 6.4f), new(0.66f, 0.45f, 0.6f), 0.03f, s_cream);
            builder.Box(new(x, 1.95f, 6.4f), new(0.7f, 0.2f, 0.98f), 0.06f, s_cream);
        }

        AddSign(builder);
        return builder.Build();
    }

    /// <summary>A tank on four legs, eleven metres high.</summary>
    public static Mesh WaterTower()
    {
        MeshBuilder builder = new();
        for (int i = 0; i < 4; i++)
        {
            float x = i % 2 == 0 ? 1 : -1;
            float z = i / 2 == 0 ? 1 : -1;
            Beam(builder, new(x * 2.1f, -1, z * 2.1f), new(x * 1.3f, 7, z * 1.3f), 0.22f, s_timber);
            Vector3 next = i switch { 0 => new(-1, 0, 1), 1 => new(-1, 0, -1), 2 => new(1, 0, 1), _ => new(1, 0, -1) };
            Beam(builder, new(x * 2.0f, 0.4f, z * 2.0f), new(next.X * 1.65f, 3.6f, next.Z * 1.65f), 0.09f, s_metal);
            Beam(builder, new(x * 1.65f, 3.6f, z * 1.65f), new(next.X * 1.35f, 6.7f, next.Z * 1.35f), 0.09f, s_metal);
        }

        builder.Box(new(0, 7.05f, 0), new(4.4f, 0.2f, 4.4f), 0.05f, s_timber);
        builder.Place = Matrix4x4.CreateRotationZ(MathF.PI / 2);
        int mark = builder.Mark;
        Paint wood = new(0x9A6138, 0.9f);
        builder.Turn([new(7.15f, 1.9f), new(7.9f, 1.93f), new(7.95f, 1.99f), new(8.05f, 1.99f), new(8.1f, 1.93f), new(9.6f, 1.93f), new(9.65f, 1.99f), new(9.75f, 1.99f), new(9.8f, 1.93f), new(10.4f, 1.9f), new(10.42f, 2.15f), new(11.5f, 0.01f)], 24,
            i => i is 2 or 6 ? s_metal : i >= 9 ? s_red : wood);
        builder.TurnOutward(mark, static p => new Vector3(MathF.Max(9, p.X), 0, 0));
        builder.Place = Matrix4x4.Identity;
        return builder.Build(28);
    }

    /// <summary>A pole with a cross-arm for wires, eight metres high.</summary>
    public static Mesh Pole()
    {
        MeshBuilder builder = new();
        Beam(builder, new(0, -1, 0), new(0, 8, 0), 0.24f, s_timber);
        builder.Box(new(0, 7.3f, 0), new(2.4f, 0.16f, 0.16f), 0.03f, s_timber);
        foreach (float x in (ReadOnlySpan<float>)[-1.05f, -0.45f, 0.45f, 1.05f])
        {
            builder.Box(new(x, 7.5f, 0), new(0.1f, 0.22f, 0.1f), 0.03f, s_teal);
        }

        // From afar a post and its arm: most poles of a road are far.
        MeshBuilder far = new();
        Handwork.Block(far, new(0, 3.5f, 0), new(0.24f, 9, 0.24f), s_timber);
        Handwork.Block(far, new(0, 7.35f, 0), new(2.4f, 0.2f, 0.16f), s_timber);
        return Handwork.WithCoarser(builder.Build(), far.Build());
    }

    private static void AddShop(MeshBuilder builder)
    {
        builder.Box(new(0, 1.9f, -2), new(13, 5.4f, 7), 0.12f, s_plaster);
        builder.Box(new(0, 4.75f, -2), new(13.5f, 0.5f, 7.5f), 0.10f, s_plasterShade);
        builder.Box(new(0, 0.1f, -2), new(13.3f, 0.9f, 7.3f), 0.08f, s_plasterShade);
        builder.Box(new(-4.3f, 5.6f, -3.4f), new(3.2f, 1.5f, 2.6f), 0.10f, s_plaster);
        for (int i = 0; i < 9; i++)
        {
            builder.Box(new(-5.6f + (i * 1.4f), 4.15f, 1.7f), new(0.22f, 0.22f, 0.8f), 0.05f, s_timber);
        }

        Window(builder, new(-3.9f, 1.9f, 1.5f), 3.2f, 1.8f);
        Window(builder, new(3.9f, 1.9f, 1.5f), 3.2f, 1.8f);
        builder.Box(new(0, 1.35f, 1.5f), new(1.5f, 2.7f, 0.16f), 0.03f, s_teal);
        builder.Box(new(0, 1.75f, 1.58f), new(1.0f, 1.4f, 0.06f), 0.02f, s_glass);
        builder.Box(new(0, 5.35f, 1.55f), new(6.4f, 1.1f, 0.22f), 0.06f, s_red);
        builder.Box(new(0, 5.35f, 1.68f), new(5.9f, 0.12f, 0.04f), 0.01f, s_cream);
        foreach (float z in (ReadOnlySpan<float>)[-3.6f, -0.6f])
        {
            builder.Box(new(6.52f, 2.3f, z), new(0.1f, 1.2f, 1.3f), 0.03f, s_timber);
            builder.Box(new(6.57f, 2.3f, z), new(0.06f, 0.95f, 1.05f), 0.02f, s_glass);
        }
    }

    private static void AddCanopy(MeshBuilder builder)
    {
        builder.Box(new(0, 4.35f, 6.2f), new(10, 0.35f, 6.4f), 0.08f, s_cream);
        builder.Box(new(0, 4.35f, 6.2f), new(10.15f, 0.16f, 6.55f), 0.04f, s_red);
        foreach (float x in (ReadOnlySpan<float>)[-4.3f, 4.3f])
        {
            builder.Box(new(x, 1.6f, 8.6f), new(0.28f, 5.4f, 0.28f), 0.06f, s_cream);
            builder.Box(new(x, 0.25f, 8.6f), new(0.6f, 0.7f, 0.6f), 0.08f, s_plasterShade);
        }
    }

    private static void AddSign(MeshBuilder builder)
    {
        builder.Box(new(8.6f, 3, 9.4f), new(0.25f, 8, 0.25f), 0.05f, s_dark);
        builder.Box(new(8.6f, 7.4f, 9.4f), new(0.35f, 2.2f, 3.0f), 0.14f, s_red);
        builder.Box(new(8.6f, 7.4f, 9.4f), new(0.42f, 1.1f, 2.2f), 0.10f, s_cream);
        builder.Box(new(8.6f, 5.9f, 9.4f), new(0.3f, 0.6f, 2.4f), 0.08f, s_teal);
    }

    private static void Window(MeshBuilder builder, Vector3 at, float width, float height)
    {
        builder.Box(at, new(width + 0.3f, height + 0.3f, 0.14f), 0.03f, s_timber);
        builder.Box(at + new Vector3(0, 0, 0.06f), new(width, height, 0.08f), 0.02f, s_glass);
        builder.Box(at + new Vector3(0, 0, 0.09f), new(0.07f, height, 0.08f), 0.02f, s_timber);
    }

    private static void Beam(MeshBuilder builder, Vector3 from, Vector3 to, float thickness, Paint paint)
    {
        Vector3 along = Vector3.Normalize(to - from);
        Vector3 right = Vector3.Normalize(Vector3.Cross(MathF.Abs(along.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY, along));
        Vector3 up = Vector3.Cross(along, right);
        Vector3 middle = (from + to) / 2;
        Matrix4x4 place = builder.Place;
        builder.Place = new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, along.X, along.Y, along.Z, 0, middle.X, middle.Y, middle.Z, 1) * place;
        builder.Box(default, new(thickness, thickness, Vector3.Distance(from, to)), thickness * 0.2f, paint);
        builder.Place = place;
    }
}
