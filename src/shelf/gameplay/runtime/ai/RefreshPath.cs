using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Finds a new way to the goal; the driver goes on with what he is doing.</summary>
public sealed class RefreshPath : DriveTask<PursuitAICarControl>
{
    public Parameter<Vector3> destPosition { get; set; } = new();

    protected override Vector3 Destination => destPosition.Value;

    /// <summary>A way is found from anywhere.</summary>
    protected override float ArrivalDistance => 0;

    protected override void Go(IReadOnlyList<Vector3> route)
    {
        Driver!.RefreshDrivePath(route);
        End(success: true);
    }
}
