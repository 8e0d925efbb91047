using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Pipes that end in an open mouth.</summary>
public sealed class Exhausts : CarPart
{
    public Exhausts()
    {
        Piece = "Exhausts";
        Paint = "steel";
    }

    public Vector3[] Through { get; set; } = [new(0.45f, 0.42f, -1.6f), new(0.45f, 0.42f, -2.1f)];

    public float Radius { get; set; } = 0.045f;

    public bool IsSingle { get; set; }

    public override void Build(CarSketch car)
    {
        void Add()
        {
            car.Tube(Piece, Radius, car.Paint(Paint), Through);
            Vector3 along = Vector3.Normalize(Through[^1] - Through[^2]);
            if (car.Coarseness == 0)
            {
                car.Turned(Piece, Through[^1], along, [new(-0.04f, Radius * 1.12f), new(0.02f, Radius * 1.14f), new(0.021f, Radius * 0.8f)], 8, i => car.Paint(i < 2 ? Paint : "black"));
            }
        }

        if (IsSingle)
        {
            Add();
        }
        else
        {
            car.Both(Add);
        }

        car.Anchors["ExhaustRight"] = Through[^1];
        if (!IsSingle)
        {
            car.Anchors["ExhaustLeft"] = Through[^1] with { X = -Through[^1].X };
        }
    }
}
