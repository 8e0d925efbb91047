using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Rails and bars on the roof, with luggage if wanted.</summary>
public sealed class RoofRack : CarPart
{
    public RoofRack() => Piece = "RoofRack";

    public float Y { get; set; } = 1.8f;

    /// <summary>Rear and front end.</summary>
    public Vector2 Length { get; set; } = new(-1.6f, 0);

    public float Width { get; set; } = 1.2f;

    public bool IsLoaded { get; set; }

    public override void Build(CarSketch car)
    {
        Paint paint = car.Paint(Paint);
        float middle = (Length.X + Length.Y) / 2;
        float length = Length.Y - Length.X;
        int bars = Math.Max(3, (int)(length / 0.34f));
        for (int i = 0; i < bars && car.Coarseness < 2; i++)
        {
            car.Box(Piece, new Vector3(0, Y, Length.X + (length * (i + 0.5f) / bars)), new Vector3(Width, 0.022f, 0.045f), paint, 0);
        }

        car.Both(() =>
        {
            car.Tube(Piece, 0.02f, paint, new(Width / 2, Y + 0.01f, Length.X), new(Width / 2, Y + 0.09f, Length.X + 0.02f), new(Width / 2, Y + 0.09f, Length.Y - 0.02f), new(Width / 2, Y + 0.01f, Length.Y));
            foreach (float z in (ReadOnlySpan<float>)[Length.X + 0.12f, middle, Length.Y - 0.12f])
            {
                car.Box(Piece, new Vector3((Width / 2) - 0.02f, Y - 0.04f, z), new Vector3(0.03f, 0.12f, 0.05f), paint, 0);
            }
        });
        if (!IsLoaded)
        {
            return;
        }

        car.Box(Piece, new Vector3(-Width * 0.17f, Y + 0.13f, Length.X + (length * 0.30f)), new Vector3(Width * 0.52f, 0.22f, length * 0.34f), car.Paint("leather"), 0.05f);
        car.Box(Piece, new Vector3(-Width * 0.17f, Y + 0.13f, Length.X + (length * 0.30f)), new Vector3(Width * 0.53f, 0.23f, 0.05f), car.Paint("dark"), 0);
        car.Box(Piece, new Vector3(Width * 0.28f, Y + 0.12f, Length.X + (length * 0.33f)), new Vector3(0.22f, 0.20f, length * 0.26f), car.Paint("accent"), 0.03f);
        car.Box(Piece, new Vector3(0, Y + 0.09f, Length.X + (length * 0.72f)), new Vector3(Width * 0.78f, 0.15f, length * 0.22f), car.Paint("#6A7250"), 0.06f);
    }
}
