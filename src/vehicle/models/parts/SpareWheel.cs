using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>One more of the car's own wheels, carried anywhere.</summary>
public sealed class SpareWheel : CarPart
{
    public SpareWheel() => Piece = "SpareWheel";

    public Vector3 At { get; set; } = new(0, 1, -2.2f);

    /// <summary>Degrees: pitch, yaw, roll. As it is the outer side looks back.</summary>
    public Vector3 Turn { get; set; }

    public float Scale { get; set; } = 0.95f;

    public override void Build(CarSketch car)
    {
        MeshBuilder builder = car.Piece(Piece);
        builder.Place = Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateRotationY(MathF.PI / 2) * Matrix4x4.CreateFromQuaternion(Rotations.FromEuler(Turn.X, Turn.Y, Turn.Z)) * Matrix4x4.CreateTranslation(At);
        car.Wheels.AddTo(builder, 0, Math.Max(1, car.Coarseness));
    }
}
