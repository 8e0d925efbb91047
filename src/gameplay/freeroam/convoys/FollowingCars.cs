using System.Numerics;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Moves cars that follow in a convoy.</summary>
internal static class FollowingCars
{
    private const float SamePlace = 1e-10f;

    /// <summary>Cars of one convoy drive too close to be solid for each other.</summary>
    public static void SetCollidersEnabled(this VehicleSimulator car, bool enable)
    {
        foreach (Collider collider in car.SceneObject.GetComponentsInChildren<Collider>())
        {
            collider.Enabled = enable;
        }

        car.PhysicEnable = enable;
    }

    /// <summary>Puts the car where the convoy wants it. Its wheels stand when it does.</summary>
    public static void Follow(this VehicleSimulator car, in Sample state, Vector3 before)
    {
        car.UpdateTransform(state.Pos, state.Rot);
        car.HorizontalControl = state.Horizontal;
        car.DriveState = (DriveState)state.DriveState;
        car.TargetVelocity = car.Velocity = Vector3.DistanceSquared(before, state.Pos) < SamePlace ? default : state.Velocity;
    }
}
