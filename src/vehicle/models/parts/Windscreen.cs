using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A pane in a frame, for cars without a roof.</summary>
public sealed class Windscreen : CarPart
{
    /// <summary>Lower and upper edge.</summary>
    public Vector2 Height { get; set; } = new(1.1f, 1.5f);

    public Vector2 Z { get; set; } = new(0.6f, 0.45f);

    public float Width { get; set; } = 1.4f;

    public override void Build(CarSketch car)
    {
        float lean = MathF.Atan2(Z.X - Z.Y, Height.Y - Height.X) * 180 / MathF.PI;
        float tall = MathF.Sqrt(((Height.Y - Height.X) * (Height.Y - Height.X)) + ((Z.X - Z.Y) * (Z.X - Z.Y)));
        Vector3 middle = new(0, (Height.X + Height.Y) / 2, (Z.X + Z.Y) / 2);
        car.Box("GlassFront", middle, new Vector3(Width - 0.04f, tall, 0.012f), car.Paint("glass"), 0, -lean);
        car.Tube(Piece, 0.024f, car.Paint(Paint), new(-Width / 2, Height.X, Z.X), new(-Width / 2, Height.Y, Z.Y), new(Width / 2, Height.Y, Z.Y), new(Width / 2, Height.X, Z.X));
    }
}
