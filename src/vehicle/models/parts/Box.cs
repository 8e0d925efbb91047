using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A plain box for whatever has no part of its own. Away from the middle it stands on both sides.</summary>
public sealed class Box : CarPart
{
    public Vector3 At { get; set; }

    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>Degrees: pitch, yaw, roll.</summary>
    public Vector3 Turn { get; set; }

    public float Bevel { get; set; } = 0.02f;

    /// <summary>Keeps it on its own side.</summary>
    public bool IsSingle { get; set; }

    public override void Build(CarSketch car)
    {
        void Add() => car.Box(Piece, At, Size, car.Paint(Paint), Bevel, Turn.X, Turn.Y, Turn.Z);
        if (IsSingle || At.X == 0)
        {
            Add();
        }
        else
        {
            car.Both(Add);
        }
    }
}
