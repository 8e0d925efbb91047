using System.Numerics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>An engine in the open: two banks, intake trumpets and headers.</summary>
public sealed class Engine : CarPart
{
    public Engine()
    {
        Piece = "Engine";
        Paint = "accent";
    }

    public Vector3 At { get; set; } = new(0, 0.75f, -1.2f);

    public float Scale { get; set; } = 1;

    /// <summary>Cylinders on each side.</summary>
    public int Rows { get; set; } = 4;

    public bool HasTrumpets { get; set; } = true;

    public override void Build(CarSketch car)
    {
        Paint metal = car.Paint("gun");
        Paint bright = car.Paint("steel");
        float length = 0.16f * Rows * Scale;
        car.Box(Piece, At, new Vector3(0.36f * Scale, 0.34f * Scale, length), metal, 0.03f);
        car.Both(() =>
        {
            car.Box(Piece, At + (new Vector3(0.18f, 0.22f, 0) * Scale), new Vector3(0.17f * Scale, 0.22f * Scale, length), car.Paint(Paint), 0.03f, 0, 0, -38);
            for (int i = 0; i < Rows; i++)
            {
                float z = ((i + 0.5f) / Rows - 0.5f) * length;
                if (HasTrumpets && car.Coarseness < 2)
                {
                    car.Turned(Piece, At + new Vector3(0.07f * Scale, 0.30f * Scale, z), new Vector3(0.15f, 1, 0), [new(0, 0.03f * Scale), new(0.12f * Scale, 0.032f * Scale), new(0.17f * Scale, 0.052f * Scale)], 7, j => j < 2 ? bright : car.Paint("black"));
                }

                if (car.Coarseness == 0)
                {
                    car.Tube(Piece, 0.024f * Scale, car.Paint("gold"), At + new Vector3(0.27f * Scale, 0.16f * Scale, z), At + new Vector3(0.37f * Scale, 0.06f * Scale, z - 0.04f), At + new Vector3(0.36f * Scale, -0.04f * Scale, z - 0.16f));
                }
            }
        });
    }
}
