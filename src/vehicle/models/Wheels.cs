using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>The car's wheels: where they stand, tyres and rims.</summary>
public sealed class Wheels : CarPart
{
    /// <summary>Along z, from the front.</summary>
    public float[] Axles { get; set; } = [1.35f, -1.3f];

    /// <summary>From the car's middle to a wheel's.</summary>
    public float Track { get; set; } = 0.78f;

    public float Radius { get; set; } = 0.4f;

    public float Width { get; set; } = 0.27f;

    /// <summary>0 is the same as in front.</summary>
    public float RearRadius { get; set; }

    public float RearWidth { get; set; }

    public float RearTrack { get; set; }

    /// <summary>The rim's radius as a part of the tyre's.</summary>
    public float Rim { get; set; } = 0.6f;

    /// <summary>0 is a closed disc.</summary>
    public int Spokes { get; set; } = 6;

    public float SpokeWidth { get; set; } = 0.07f;

    /// <summary>Blocks around the tyre; 0 for a smooth one.</summary>
    public int Lugs { get; set; } = 13;

    /// <summary>A ring of another colour around the rim, as on wheels for the sand; empty for none.</summary>
    public string Ring { get; set; } = "";

    public override void Build(CarSketch car) => _car = car;

    private CarSketch _car = null!;

    /// <summary>Where the widest tyre's inner side is.</summary>
    public float Inside => MathF.Min(Track - (Width / 2), (RearTrack > 0 ? RearTrack : Track) - (WidthOf(1) / 2));

    public float RadiusOf(int axle) => axle > 0 && RearRadius > 0 ? RearRadius : Radius;

    private float WidthOf(int axle) => axle > 0 && RearWidth > 0 ? RearWidth : Width;

    public CarWheel[] Stand()
    {
        List<CarWheel> wheels = [];
        Mesh[] front = [Make(0, -1), Make(0, 1)];
        Mesh[] rear = [Make(1, -1), Make(1, 1)];
        for (int axle = 0; axle < Axles.Length; axle++)
        {
            float track = axle > 0 && RearTrack > 0 ? RearTrack : Track;
            for (int side = 0; side < 2; side++)
            {
                wheels.Add(new CarWheel(new Vector3(side == 0 ? -track : track, RadiusOf(axle), Axles[axle]), RadiusOf(axle), axle == 0, (axle == 0 ? front : rear)[side]));
            }
        }

        return [.. wheels];
    }

    public void AddTo(MeshBuilder builder, int axle, int coarseness)
    {
        float radius = RadiusOf(axle);
        float half = WidthOf(axle) / 2;
        float rim = radius * Rim;
        Paint rubber = new(0x1B1B1D, 0.92f, 0.03f);
        Paint black = new(0x0D0D0F, 0.92f, 0.03f);
        Paint metal = _car.Paint(Paint) with { IsMain = false };
        Paint ring = Ring.Length > 0 ? _car.Paint(Ring) : metal;
        int segments = coarseness == 0 ? 22 : coarseness == 1 ? 14 : 8;
        int mark = builder.Mark;
        float step = radius * 0.05f;
        builder.Turn(
            coarseness < 2
                ? [new(-half + 0.01f, rim), new(-half + 0.012f, radius - (step * 1.6f)), new(-half + 0.05f, radius - (step * 0.4f)),
                    new(half - 0.05f, radius - (step * 0.4f)), new(half - 0.012f, radius - (step * 1.6f)), new(half, rim + (step * 2)), new(half - 0.02f, rim)]
                : [new(-half + 0.01f, radius), new(half - 0.03f, radius), new(half, rim)],
            segments, _ => rubber);

        // The tyre is a ring: its inner side is its core, not the hub.
        builder.TurnOutward(mark, middle => Vector3.Normalize(new Vector3(0, middle.Y, middle.Z)) * (radius + rim) / 2);
        if (coarseness == 2)
        {
            builder.Add(rubber, [.. Enumerable.Range(0, 8).Select(i => new Vector3(-half + 0.01f, radius * MathF.Cos(i * MathF.Tau / 8), -radius * MathF.Sin(i * MathF.Tau / 8)))]);
            builder.Add(metal, [.. Enumerable.Range(0, 6).Select(i => new Vector3(half - 0.03f, rim * MathF.Cos(i * MathF.Tau / 6), rim * MathF.Sin(i * MathF.Tau / 6)))]);
            return;
        }

        mark = builder.Mark;
        float deep = half - (Spokes == 0 ? 0.03f : 0.075f);
        builder.Turn([new(half - 0.018f, rim * 1.02f), new(half + 0.002f, rim * 0.97f), new(half - 0.012f, rim * 0.86f), new(deep, rim * 0.82f)], segments, i => i < 2 ? ring : metal);
        builder.Add(Spokes == 0 ? metal : black, [.. Enumerable.Range(0, segments).Select(i => new Vector3(deep, rim * 0.82f * MathF.Cos(i * MathF.Tau / segments), rim * 0.82f * MathF.Sin(i * MathF.Tau / segments)))]);
        builder.TurnOutward(mark, new Vector3(-1.5f, 0, 0));
        builder.Add(black, [.. Enumerable.Range(0, 10).Select(i => new Vector3(-half + 0.04f, rim * MathF.Cos(i * MathF.Tau / 10), -rim * MathF.Sin(i * MathF.Tau / 10)))]);
        Matrix4x4 place = builder.Place;
        for (int i = 0; i < Spokes; i++)
        {
            builder.Place = Matrix4x4.CreateRotationX(i * MathF.Tau / Spokes) * place;
            Wedge(builder, half - 0.02f, half - 0.07f, rim * 0.12f, rim * 0.9f, SpokeWidth * 0.6f, SpokeWidth * 0.42f, metal);
        }

        for (int i = 0; coarseness == 0 && i < Lugs; i++)
        {
            foreach (int side in (ReadOnlySpan<int>)[1, -1])
            {
                builder.Place = Matrix4x4.CreateRotationX((i + (side > 0 ? 0.5f : 0)) * MathF.Tau / Lugs) * place;
                Lug(builder, side * half, side * 0.012f, radius, MathF.PI * radius / Lugs * 0.56f, rubber);
            }
        }

        builder.Place = place;
        mark = builder.Mark;
        Paint hub = _car.Paint("gun");
        builder.Turn([new(half - 0.07f, rim * 0.30f), new(half - 0.012f, rim * 0.26f), new(half, 0.0005f)], 7, _ => hub);
        builder.TurnOutward(mark, new Vector3(-0.6f, 0, 0));
    }

    private Mesh Make(int axle, int side)
    {
        Mesh[] levels = [.. Enumerable.Range(0, 3).Select(coarseness =>
        {
            MeshBuilder builder = new() { Place = Matrix4x4.CreateScale(side, 1, 1) };
            AddTo(builder, axle, coarseness);
            return builder.Build(35);
        })];
        return new Mesh(levels[0].Vertices, levels[0].Indices) { Coarser = levels[1..] };
    }

    private static void Wedge(MeshBuilder builder, float outer, float inner, float from, float to, float widthFrom, float widthTo, Paint paint)
    {
        builder.Add(paint, new(outer, from, -widthFrom), new(outer, to, -widthTo), new(outer, to, widthTo), new(outer, from, widthFrom));
        builder.Add(paint, new(outer, from, widthFrom), new(outer, to, widthTo), new(inner, to, widthTo), new(inner, from, widthFrom));
        builder.Add(paint, new(inner, from, -widthFrom), new(inner, to, -widthTo), new(outer, to, -widthTo), new(outer, from, -widthFrom));
    }

    /// <summary>A block of tread that reaches over the tyre's shoulder.</summary>
    private static void Lug(MeshBuilder builder, float edge, float middle, float radius, float width, Paint paint)
    {
        float low = radius * 0.96f;
        float corner = edge * 0.86f;
        Vector3 inside = new((edge + middle) / 2, radius * 0.93f, 0);
        int mark = builder.Mark;
        Vector3 a = new(middle, radius, -width);
        Vector3 b = new(middle, radius, width);
        Vector3 c = new(corner, radius * 0.992f, width);
        Vector3 d = new(corner, radius * 0.992f, -width);
        Vector3 e = new(edge * 0.97f, radius * 0.88f, width);
        Vector3 f = new(edge * 0.97f, radius * 0.88f, -width);
        builder.Add(paint, a, b, c, d);
        builder.Add(paint, d, c, e, f);
        builder.Add(paint, b, new(middle, low, width), e, c);
        builder.Add(paint, a, new(middle, low, -width), f, d);
        builder.TurnOutward(mark, inside);
    }
}
