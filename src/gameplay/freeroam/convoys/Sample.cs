using System.Numerics;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The state of a car at one place of a convoy's way.</summary>
/// <param name="Horizontal">Steering, -1 to 1.</param>
public readonly record struct Sample(Vector3 Pos, Vector3 Velocity, Quaternion Rot, Vector3 AngularVelocity, float Horizontal, int DriveState)
{
    public Sample(PositionModel car) : this(car.Position, car.Velocity, car.Rotation, car.AngularVelocity, car.Horizontal, car.DriveState)
    {
    }
}
