using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A dark opening in the nose, or a dark panel at the rear, with bars across.</summary>
public sealed class Grille : CarPart
{
    public Grille() => Paint = "steel";

    public float Y { get; set; } = 0.9f;

    public Vector2 Size { get; set; } = new(0.9f, 0.2f);

    public int Bars { get; set; } = 3;

    public bool IsRear { get; set; }

    public override void Build(CarSketch car)
    {
        float half = Size.X / 2;
        car.OnFace(Piece, -half, half, Y, Size.Y, 0.010f, car.Paint("black"), IsRear ? -1 : 1);
        for (int i = 0; i < Bars; i++)
        {
            float y = Y + ((((i + 0.5f) / Bars) - 0.5f) * Size.Y);
            if (car.Coarseness < 2)
            {
                car.OnFace(Piece, -half + 0.02f, half - 0.02f, y, Size.Y / Bars * 0.3f, 0.026f, car.Paint(Paint), IsRear ? -1 : 1);
            }
        }
    }
}
