using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How fast the wheels of others' cars turn: degrees a second over the degrees between them and the car's way.</summary>
public sealed class CarSimulatorData : DataAsset
{
    public Curve SteerChangeSpeedToVelocity = new();
    public Curve SteerChangeSpeedFromVelocity = new();
}
