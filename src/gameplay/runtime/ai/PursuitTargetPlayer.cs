using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Races a player to a goal.</summary>
public sealed class PursuitTargetPlayer : DriveTask<PursuitAICarControl>
{
    private Body? _targetRb;

    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    public Parameter<Vector3> destPosition { get; set; } = new();

    protected override Vector3 Destination => destPosition.Value;

    protected override bool FindTarget() => (_targetRb = Drivers.Find(curTargetPlayer.Value)?.BindRigidBody) is not null;

    protected override void Go(IReadOnlyList<Vector3> route) => Driver!.RaceWithTarget(_targetRb!, Destination, route);

    protected override void OnStop(bool isInterrupted)
    {
        base.OnStop(isInterrupted);
        _targetRb = null;
    }
}
