using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>The raised air intake beside the windscreen.</summary>
public sealed class Snorkel : CarPart
{
    public Snorkel() => Piece = "Snorkel";

    /// <summary>Its foot and its head.</summary>
    public Vector3[] Through { get; set; } = [new(0.9f, 1.1f, 0.9f), new(0.9f, 1.2f, 0.7f), new(0.8f, 1.8f, 0.35f)];

    public float Radius { get; set; } = 0.04f;

    public override void Build(CarSketch car)
    {
        car.Tube(Piece, Radius, car.Paint(Paint), Through);
        car.Box(Piece, Through[^1] + new Vector3(0, 0.04f, 0.03f), new Vector3(2.2f, 2.8f, 3.2f) * Radius, car.Paint(Paint), 0.02f);
    }
}
