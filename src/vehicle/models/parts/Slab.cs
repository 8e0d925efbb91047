using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A flat plate seen from the side: fins, mudguards, end plates. Stands on both sides.</summary>
public sealed class Slab : CarPart
{
    /// <summary>Its corners: "z y, z y", bulging outwards everywhere.</summary>
    public Vector2[] Outline { get; set; } = [];

    /// <summary>Inner and outer side.</summary>
    public Vector2 Across { get; set; } = new(0.7f, 0.74f);

    public override void Build(CarSketch car)
    {
        if (Across.X < 0)
        {
            car.Slab(Piece, Outline, Across.X, Across.Y, car.Paint(Paint));
            return;
        }

        car.Both(() => car.Slab(Piece, Outline, Across.X, Across.Y, car.Paint(Paint)));
    }
}
