using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A row of driving lamps, on the roof or before the nose; without a count one long strip of light.</summary>
public sealed class LampBar : CarPart
{
    public LampBar()
    {
        Piece = "RoofLights";
        Paint = "white lamp";
    }

    public Vector3 At { get; set; } = new(0, 1.85f, 0.2f);

    public float Width { get; set; } = 1;

    public int Count { get; set; } = 4;

    public float Radius { get; set; } = 0.09f;

    public override void Build(CarSketch car)
    {
        if (Count == 0 || car.Coarseness == 2)
        {
            car.Box("Body", At, new Vector3(Width + 0.05f, (Radius * 2) + 0.03f, 0.07f), car.Paint("dark"), 0.015f);
            car.Box(Piece, At + new Vector3(0, 0, 0.02f), new Vector3(Width, Radius * 2, 0.05f), car.Paint(Paint), 0.01f);
            return;
        }

        car.Box("Body", At - new Vector3(0, Radius, 0.03f), new Vector3(Width, 0.04f, 0.04f), car.Paint("dark"), 0);
        for (int i = 0; i < Count; i++)
        {
            float x = Count == 1 ? 0 : (((float)i / (Count - 1)) - 0.5f) * (Width - (Radius * 2));
            car.RoundLamp(Piece, At + new Vector3(x, 0, 0), Radius, car.Paint(Paint), Vector3.UnitZ);
        }
    }
}
