using System.Numerics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Moves cars that follow in a convoy.</summary>
internal static class FollowingCars
{
    private const float SamePlace = 1e-10f;

    /// <summary>Puts the car where the convoy wants it. Its wheels stand when it does.</summary>
    public static void Follow(this VehicleSimulator car, in Sample state, Vector3 before)
    {
        car.UpdateTransform(state.Pos, state.Rot);
        car.HorizontalControl = state.Horizontal;
        car.DriveState = (DriveState)state.DriveState;
        car.TargetVelocity = car.Velocity = Vector3.DistanceSquared(before, state.Pos) < SamePlace ? default : state.Velocity;
    }
}
