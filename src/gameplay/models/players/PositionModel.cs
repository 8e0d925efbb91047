using System.Numerics;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A car's state at one instant, ready to be sent.</summary>
/// <param name="Tick">Counts the samples of its sender.</param>
/// <param name="Horizontal">Steering, -1 to 1.</param>
public readonly record struct PositionModel(
    int Tick, Vector3 Position, Vector3 Velocity, Quaternion Rotation, Vector3 AngularVelocity, float Horizontal, int DriveState);
