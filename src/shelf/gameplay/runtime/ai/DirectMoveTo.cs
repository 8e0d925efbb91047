/*
 * Gives the base task a destination read from the parameter at each access, and hands the route it
 * gets back to the pursuit driver, with the speed choice as it is at that moment.
 */
using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.AI;

namespace Vantorra.AI;

/// <summary>Drives straight to a place.</summary>
public sealed class DirectMoveTo : DriveTask<PursuitAICarControl>
{
    public Parameter<Vector3> destPosition { get; set; } = new();

    /// <summary>As fast as somebody who flees.</summary>
    public Parameter<bool> useAvoidSpeed { get; set; } = new();

    protected override Vector3 Destination => destPosition.Value;

    protected override float DirectDistance => float.PositiveInfinity;

    protected override void Go(IReadOnlyList<Vector3> route) => Driver!.SetDrivePath(route, useEscapeSpeed: useAvoidSpeed.Value);
}
