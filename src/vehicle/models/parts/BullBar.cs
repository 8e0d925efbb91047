using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Pipes that guard the nose.</summary>
public sealed class BullBar : CarPart
{
    public BullBar() => Piece = "BumperFront";

    public Vector2 Height { get; set; } = new(0.55f, 0.98f);

    public float Width { get; set; } = 0.9f;

    public float Off { get; set; } = 0.16f;

    public float Radius { get; set; } = 0.03f;

    public override void Build(CarSketch car)
    {
        Paint paint = car.Paint(Paint);
        float z = car.Hull.Top.End + Off;
        float half = Width / 2;
        car.Tube(Piece, Radius, paint,
            new(-half, Height.X, z - 0.06f), new(-half, Height.Y - 0.08f, z), new(-half + 0.08f, Height.Y, z), new(half - 0.08f, Height.Y, z), new(half, Height.Y - 0.08f, z), new(half, Height.X, z - 0.06f));
        car.Tube(Piece, Radius * 0.8f, paint, new(-half, (Height.X + Height.Y) / 2, z - 0.01f), new(half, (Height.X + Height.Y) / 2, z - 0.01f));
    }
}
