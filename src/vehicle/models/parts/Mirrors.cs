using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A mirror on each side, on a short arm.</summary>
public sealed class Mirrors : CarPart
{
    public Vector3 At { get; set; } = new(0.98f, 1.22f, 0.55f);

    public Vector3 Size { get; set; } = new(0.17f, 0.13f, 0.08f);

    public override void Build(CarSketch car) => car.Both(() =>
    {
        string piece = car.Side > 0 ? "MirrorRight" : "MirrorLeft";
        car.Box(piece, At, Size, car.Paint(Paint), 0.03f);
        car.Box(piece, At - new Vector3((Size.X / 2) + 0.04f, Size.Y * 0.3f, 0), new Vector3(0.12f, 0.03f, 0.035f), car.Paint("dark"), 0);
    });
}
