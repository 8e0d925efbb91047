using System.Numerics;
using Tovan.Engine.Picture;
using static Tovan.Vantorra.World.Models.Handwork;

namespace Tovan.Vantorra.World.Models;

/// <summary>What people left in the desert. The origin lies on the ground in the middle; the front looks along z.</summary>
public static class Settlement
{
    /// <summary>A wind tower of 26 metres: the town's mark from afar.</summary>
    public static Mesh Tower()
    {
        MeshBuilder b = new();
        b.Loft([Square(0, 3.6f), Square(1.2f, 3.5f), Square(15, 2.9f), Square(15, 3.4f), Square(15.8f, 3.4f), Square(15.8f, 2.7f), Square(22, 2.6f), Square(22, 3.1f), Square(22.7f, 3.1f), Square(22.7f, 1.9f)], true, static (i, _) => i is 3 or 7 ? Base : i < 1 ? Base : WallPale, endCap: true);
        b.TurnOutward(0, static p => new Vector3(0, p.Y, 0));
        for (int side = 0; side < 4; side++)
        {
            b.Place = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
            for (int i = -1; i <= 1; i++)
            {
                Block(b, new(i * 1.45f, 18.9f, 2.65f), new(0.85f, 4.6f, 0.12f), Hole);
            }

            Block(b, new(0, 8.5f, 3.2f), new(0.8f, 2.2f, 0.14f), Hole);
        }

        b.Place = Matrix4x4.Identity;
        Dome(b, new(0, 22.7f, 0), 1.9f, 12, Teal);
        Block(b, new(0, 25.6f, 0), new(0.16f, 2.6f, 0.16f), Orange);
        return b.Build(24);
    }

    /// <summary>An iron box, six metres long, that has come far and is somebody's store now.</summary>
    public static Mesh Container(int kind)
    {
        Mesh Level(bool isFine)
        {
            MeshBuilder b = new();
            Paint paint = (kind % 3) switch { 0 => Teal, 1 => Rust, _ => Orange };
            Paint second = (kind % 3) switch { 0 => Orange, 1 => Cream, _ => Blue };
            Block(b, new(0, 1.3f, 0), new(2.4f, 2.6f, 6), paint);
            for (int i = 0; i < 9 && isFine; i++)
            {
                Block(b, new(0, 1.3f, -2.7f + (i * 0.675f)), new(2.5f, 2.3f, 0.2f), paint);
            }

            Block(b, new(0, 2.6f, 0), new(2.54f, 0.12f, 6.1f), Dark);
            foreach (float side in (ReadOnlySpan<float>)[1, -1])
            {
                // A stripe and a number, painted over the ribs; below it rusts.
                b.Place = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
                Panel(b, new(0, 1.75f, 1.265f), 5.9f, 0.42f, second);
                Panel(b, new(-1.2f, 0.35f, 1.262f), 2.2f, 0.4f, RustDark);
                Panel(b, new(1.9f, 0.3f, 1.262f), 1.1f, 0.28f, RustDark);
                if (isFine)
                {
                    for (int i = 0; i < 4; i++)
                    {
                        Panel(b, new(0.9f + (0.45f * i), 1.1f, 1.27f), i == kind ? 0.12f : 0.3f, 0.5f, Cream);
                    }
                }
            }

            b.Place = Matrix4x4.Identity;
            if (isFine)
            {
                // Two leaves with their bars at one end, a barred window at the other.
                Panel(b, new(0, 1.3f, 3.02f), 0.05f, 2.4f, Dark);
                foreach (float x in (ReadOnlySpan<float>)[-0.9f, -0.35f, 0.35f, 0.9f])
                {
                    Block(b, new(x, 1.3f, 3.04f), new(0.06f, 2.4f, 0.08f), Steel);
                }

                Block(b, new(-0.62f, 1.15f, 3.08f), new(0.5f, 0.08f, 0.08f), Dark);
                Block(b, new(0.62f, 1.15f, 3.08f), new(0.5f, 0.08f, 0.08f), Dark);
                b.Place = Matrix4x4.CreateRotationY(MathF.PI);
                Window(b, new(0, 1.5f, 3), second, hasShutters: false, isFine: true);
                b.Place = Matrix4x4.Identity;
            }

            return b.Build(20);
        }

        return WithCoarser(Level(true), Level(false));
    }

    /// <summary>A tent of cloth on poles, 6 metres wide.</summary>
    public static Mesh Tent()
    {
        MeshBuilder b = new();
        Vector3 top = new(0, 3.3f, 1.6f);
        Vector3 back = new(0, 2.9f, -1.8f);
        b.Add(Cloth, new(-3.4f, 0.9f, 2.6f), top, back, new(-3.2f, 0.8f, -2.8f));
        b.Add(Cloth, new(3.4f, 0.9f, 2.6f), new(3.2f, 0.8f, -2.8f), back, top);
        b.Add(Red, new(-3.2f, 0.8f, -2.8f), back, new(3.2f, 0.8f, -2.8f), new(3.2f, 0, -2.8f), new(-3.2f, 0, -2.8f));
        b.Add(Orange, new(-3.4f, 0.9f, 2.6f), new(-3.2f, 0.8f, -2.8f), new(-3.2f, 0, -2.8f), new(-3.5f, 0, 2.7f));
        b.Add(Orange, new(3.4f, 0.9f, 2.6f), new(3.5f, 0, 2.7f), new(3.2f, 0, -2.8f), new(3.2f, 0.8f, -2.8f));
        b.TurnOutward(0, new Vector3(0, 1, 0));
        Block(b, new(0, 1.65f, 1.6f), new(0.12f, 3.3f, 0.12f), Timber);
        Block(b, new(1.2f, 0.35f, 0.4f), new(0.8f, 0.7f, 0.8f), Timber);
        return b.Build(20);
    }

    /// <summary>What the sun left of a car, half sunk into the sand.</summary>
    public static Mesh WreckedCar()
    {
        MeshBuilder b = new();
        b.Place = Matrix4x4.CreateFromYawPitchRoll(0, 0.10f, 0.16f) * Matrix4x4.CreateTranslation(0, -0.15f, 0);
        b.Box(new(0, 0.75f, 0), new(1.75f, 0.7f, 4.2f), 0.12f, Rust);
        b.Box(new(0, 1.35f, -0.3f), new(1.5f, 0.7f, 2.1f), 0.22f, RustDark);
        Block(b, new(0, 1.38f, 0.68f), new(1.3f, 0.5f, 0.16f), Hole);
        Block(b, new(0, 1.38f, -0.3f), new(1.54f, 0.42f, 1.6f), Hole);
        Block(b, new(0, 1.15f, 1.5f), new(1.5f, 0.08f, 1.2f), RustDark);
        foreach (float z in (ReadOnlySpan<float>)[-1.3f, 1.35f])
        {
            b.Box(new(0.8f, 0.42f, z), new(0.28f, 0.8f, 0.8f), 0.2f, Dark);
            b.Box(new(-0.8f, 0.42f, z), new(0.28f, 0.8f, 0.8f), 0.2f, Dark);
        }

        return b.Build(30);
    }

    /// <summary>A lattice mast of 48 metres with a lamp: seen from everywhere around.</summary>
    public static Mesh Mast()
    {
        MeshBuilder b = new();
        for (int i = 0; i < 8; i++)
        {
            float low = i * 6;
            float half = 1.7f - (i * 0.19f);
            float next = 1.7f - ((i + 1) * 0.19f);
            Paint paint = i % 2 == 0 ? Red : Cream;
            for (int k = 0; k < 4; k++)
            {
                (float x, float z) = k switch { 0 => (1f, 1f), 1 => (-1f, 1f), 2 => (-1f, -1f), _ => (1f, -1f) };
                (float x2, float z2) = k switch { 0 => (-1f, 1f), 1 => (-1f, -1f), 2 => (1f, -1f), _ => (1f, 1f) };
                Beam(b, new(x * half, low, z * half), new(x * next, low + 6, z * next), 0.22f, paint);
                Beam(b, new(x * half, low, z * half), new(x2 * next, low + 6, z2 * next), 0.10f, paint);
            }
        }

        Block(b, new(0, 48.6f, 0), new(0.7f, 1.2f, 0.7f), new Paint(0xFF5A2A, 0.5f, 0, 1));
        b.Box(new(1.3f, 40, 0), new(0.5f, 2.2f, 2.2f), 0.3f, Cream);
        return b.Build(20);
    }

    private static Vector3[] Square(float y, float half) => [new(half, y, half), new(-half, y, half), new(-half, y, -half), new(half, y, -half)];
}
