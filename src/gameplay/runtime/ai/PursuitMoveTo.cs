using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.AI;

namespace Vantorra.AI;

/// <summary>The racing driver goes to a place.</summary>
public sealed class PursuitMoveTo : DriveTask<PursuitAICarControl>
{
    public Parameter<Vector3> destPosition { get; set; } = new();

    protected override Vector3 Destination => destPosition.Value;

    protected override float DirectDistance => 50;

    protected override void Go(IReadOnlyList<Vector3> route) => Driver!.SetDrivePath(route);
}
