/*
 * Looks the player's body up by uid, drives to it and renews the path as it moves. Go notes the
 * route's end in _currentDest, and OnDriving compares that with where the body is now. OnStop lets
 * go of the body, so the next run has to find it again.
 */
using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.AI;

namespace Vantorra.AI;

/// <summary>Drives straight to a player, wherever he goes.</summary>
public sealed class DirectMoveToTargetPlayer : DriveTask<PursuitAICarControl>
{
    private Body? _targetPlayer;
    private Vector3 _currentDest;

    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    /// <summary>Where he was last, once his car is gone.</summary>
    protected override Vector3 Destination => _targetPlayer ? _targetPlayer.Transform.Position : _currentDest;

    protected override float DirectDistance => float.PositiveInfinity;

    protected override bool FindTarget() => (_targetPlayer = Drivers.Find(curTargetPlayer.Value)?.BindRigidBody) is not null;

    protected override void Go(IReadOnlyList<Vector3> route)
    {
        _currentDest = route[^1];
        Driver!.SetDrivePath(route);
    }

    protected override void OnDriving()
    {
        base.OnDriving();
        // Asked after the base call, so a task that ended there gets no new path. Moves shorter
        // than ArrivalDistance keep the old one.
        if (IsRunning && Drivers.Distance(_currentDest, Destination) >= ArrivalDistance)
        {
            _currentDest = Destination;
            Driver!.RefreshDrivePath([Here, _currentDest]);
        }
    }

    protected override void OnStop(bool isInterrupted)
    {
        base.OnStop(isInterrupted);
        _targetPlayer = null;
    }
}
