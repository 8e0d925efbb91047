using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A small flag on a whip, so that others see the car behind a dune.</summary>
public sealed class Flag : CarPart
{
    public Flag()
    {
        Piece = "Flag";
        Paint = "accent";
    }

    public Vector3 At { get; set; } = new(0.5f, 1, -1.5f);

    public float Length { get; set; } = 1.4f;

    public override void Build(CarSketch car)
    {
        Vector3 top = At + new Vector3(0, Length, -0.16f * Length);
        car.Tube(Piece, 0.016f, car.Paint("dark"), At, Vector3.Lerp(At, top, 0.5f) + new Vector3(0, 0, 0.05f), top);
        car.Slab(Piece, [new(top.Z, top.Y), new(top.Z + 0.03f, top.Y - 0.24f), new(top.Z - 0.38f, top.Y - 0.15f)], At.X - 0.005f, At.X + 0.005f, car.Paint(Paint));
    }
}
