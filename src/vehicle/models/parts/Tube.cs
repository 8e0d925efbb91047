using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A bent pipe through points. On both sides, unless it crosses the middle or is single.</summary>
public sealed class Tube : CarPart
{
    public Vector3[] Through { get; set; } = [];

    public float Radius { get; set; } = 0.025f;

    public bool IsSingle { get; set; }

    public override void Build(CarSketch car)
    {
        void Add() => car.Tube(Piece, Radius, car.Paint(Paint), Through);
        if (IsSingle)
        {
            Add();
        }
        else
        {
            car.Both(Add);
        }
    }
}
