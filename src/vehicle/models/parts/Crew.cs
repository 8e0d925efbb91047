using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Seats with a helmeted driver, and the wheel in the driver's hands.</summary>
public sealed class Crew : CarPart
{
    public Crew()
    {
        Piece = "Crew";
        Paint = "accent";
    }

    /// <summary>Where the driver sits; 0 across is a single seat in the middle.</summary>
    public Vector3 At { get; set; } = new(-0.34f, 0.65f, -0.2f);

    public string Seat { get; set; } = "leather";

    public override void Build(CarSketch car)
    {
        if (car.Coarseness == 2)
        {
            car.Box(Piece, At + new Vector3(0, 0.5f, 0), new Vector3(0.32f, 0.8f, 0.3f), car.Paint(Paint), 0);
            return;
        }

        Paint seat = car.Paint(Seat);
        foreach (float x in At.X == 0 ? (ReadOnlySpan<float>)[0] : [At.X, -At.X])
        {
            car.Box(Piece, new Vector3(x, At.Y, At.Z + 0.05f), new Vector3(0.48f, 0.14f, 0.5f), seat, 0.04f);
            car.Box(Piece, new Vector3(x, At.Y + 0.36f, At.Z - 0.22f), new Vector3(0.46f, 0.66f, 0.13f), seat, 0.05f, -10);
        }

        Paint suit = car.Paint("#2C3440");
        car.Box(Piece, At + new Vector3(0, 0.33f, -0.05f), new Vector3(0.38f, 0.50f, 0.24f), suit, 0.08f, -8);
        foreach (int side in (ReadOnlySpan<int>)[1, -1])
        {
            car.Tube(Piece, 0.055f, suit, At + new Vector3(side * 0.21f, 0.50f, -0.04f), At + new Vector3(side * 0.25f, 0.30f, 0.16f), At + new Vector3(side * 0.15f, 0.36f, 0.40f));
            car.Tube(Piece, 0.07f, suit, At + new Vector3(side * 0.1f, 0.13f, 0), At + new Vector3(side * 0.12f, 0.18f, 0.42f), At + new Vector3(side * 0.12f, -0.1f, 0.66f));
        }

        // The helmet: a ball, a visor and a stripe.
        Vector3 head = At + new Vector3(0, 0.74f, -0.03f);
        car.Turned(Piece, head, Vector3.UnitY, [new(-0.13f, 0.09f), new(-0.09f, 0.132f), new(0, 0.148f), new(0.08f, 0.128f), new(0.130f, 0.07f)], 12, _ => car.Paint(Paint));
        car.Box(Piece, head + new Vector3(0, 0.012f, 0.095f), new Vector3(0.20f, 0.09f, 0.11f), car.Paint("glass"), 0);
        car.Turned(Piece, At + new Vector3(0, 0.38f, 0.43f), new Vector3(0, 0.35f, -1), [new(-0.012f, 0.16f), new(0.012f, 0.16f)], 10, _ => car.Paint("black"));
        car.Anchors["DriverEye"] = head + new Vector3(0, 0.02f, 0.16f);
    }
}
