using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>The plain driver goes to a place.</summary>
public sealed class MoveTo : DriveTask<NormalAICarControl>
{
    public Parameter<Vector3> destPosition { get; set; } = new();

    // Trees say how much of a hurry it is; the driver decides for himself.
    public EVehicleSpeedMode speedMode { get; set; }

    public bool isTimeLimited { get; set; }

    protected override Vector3 Destination => destPosition.Value;

    protected override float ArrivalDistance => 4;

    protected override void Go(IReadOnlyList<Vector3> route) => Driver!.SetDrivePath(AIUtil.OptimizePath(route));
}
