using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Builds wheels that turn about x: a lugged tyre and a rim with six spokes on both sides.</summary>
public static class CarWheels
{
    private const float HalfWidth = 0.145f;
    private const float Radius = CarShape.WheelRadius;
    private const int Lugs = 26;

    private static readonly Paint s_rubber = new(0x1B1B1D, 0.92f, 0.03f);
    private static readonly Paint s_dark = new(0x0D0D0F, 0.92f, 0.03f);

    public static Mesh Build(Colour rim)
    {
        Mesh[] levels = [.. Enumerable.Range(0, 3).Select(coarseness =>
        {
            MeshBuilder builder = new();
            AddTo(builder, new Paint(rim, 0.35f, 0.35f), coarseness);
            return builder.Build(35);
        })];
        return new Mesh(levels[0].Vertices, levels[0].Indices) { Coarser = levels[1..] };
    }

    internal static void AddTo(MeshBuilder builder, Paint rim, int coarseness)
    {
        AddTyre(builder, coarseness);
        Matrix4x4 place = builder.Place;
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        {
            builder.Place = Matrix4x4.CreateScale(side, 1, 1) * place;
            AddRim(builder, rim, coarseness);
        }

        builder.Place = place;
    }

    private static void AddTyre(MeshBuilder builder, int coarseness)
    {
        int segments = coarseness == 0 ? 40 : coarseness == 1 ? 22 : 12;
        int mark = builder.Mark;
        ReadOnlySpan<Vector2> profile = coarseness < 2
            ?
            [
                new(-HalfWidth + 0.02f, 0.262f), new(-HalfWidth, 0.30f), new(-HalfWidth + 0.004f, 0.36f), new(-HalfWidth + 0.03f, Radius - 0.03f), new(-HalfWidth + 0.055f, Radius - 0.016f),
                new(HalfWidth - 0.055f, Radius - 0.016f), new(HalfWidth - 0.03f, Radius - 0.03f), new(HalfWidth - 0.004f, 0.36f), new(HalfWidth, 0.30f), new(HalfWidth - 0.02f, 0.262f),
            ]
            : [new(-HalfWidth, 0.262f), new(-HalfWidth + 0.03f, Radius), new(HalfWidth - 0.03f, Radius), new(HalfWidth, 0.262f)];
        builder.Turn(profile, segments, static _ => s_rubber);

        // The tyre is a ring: its inner side is its core, not the hub.
        builder.TurnOutward(mark, static middle => Vector3.Normalize(new Vector3(0, middle.Y, middle.Z)) * 0.33f);
        if (coarseness > 0)
        {
            return;
        }

        Matrix4x4 place = builder.Place;
        for (int i = 0; i < Lugs; i++)
        {
            foreach (int side in (ReadOnlySpan<int>)[1, -1])
            {
                builder.Place = Matrix4x4.CreateTranslation(side * 0.088f, Radius - 0.014f, 0) * Matrix4x4.CreateRotationX((i + (side > 0 ? 0.5f : 0)) * MathF.Tau / Lugs) * place;
                builder.Box(default, new(0.098f, 0.034f, 0.066f), 0.008f, s_rubber);
            }

            builder.Place = Matrix4x4.CreateTranslation(0, Radius - 0.014f, 0) * Matrix4x4.CreateRotationX((i + 0.25f) * MathF.Tau / Lugs) * place;
            builder.Box(default, new(0.06f, 0.03f, 0.05f), 0.006f, s_rubber);
        }

        builder.Place = place;
    }

    private static void AddRim(MeshBuilder builder, Paint rim, int coarseness)
    {
        int segments = coarseness == 0 ? 36 : coarseness == 1 ? 16 : 8;
        int mark = builder.Mark;
        builder.Turn(
            [new(HalfWidth - 0.005f, 0.268f), new(HalfWidth + 0.002f, 0.255f), new(HalfWidth - 0.012f, 0.238f), new(HalfWidth - 0.065f, 0.222f), new(HalfWidth - 0.07f, 0.0005f)],
            segments, i => i < 3 ? rim : s_dark);
        builder.TurnOutward(mark, new Vector3(-1.5f, 0, 0));
        Matrix4x4 place = builder.Place;
        for (int i = 0; i < 6; i++)
        {
            builder.Place = Matrix4x4.CreateTranslation(HalfWidth - 0.038f, 0.145f, 0) * Matrix4x4.CreateRotationX(i * MathF.Tau / 6) * place;
            builder.Box(default, new(0.035f, 0.18f, 0.075f), 0.014f, rim);
        }

        builder.Place = place;
        mark = builder.Mark;
        Paint hub = rim with { Rgb = 0x303236 };
        builder.Turn([new(HalfWidth - 0.07f, 0.085f), new(HalfWidth - 0.02f, 0.08f), new(HalfWidth - 0.008f, 0.06f), new(HalfWidth - 0.004f, 0.0005f)], Math.Max(6, segments / 2), i => i < 2 ? rim : hub);
        builder.TurnOutward(mark, new Vector3(-0.3f, 0, 0));
    }
}
