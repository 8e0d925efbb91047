using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Presses the car down, or pushes it, the more the faster it goes. Acts where its object is.</summary>
[CallbackOrder(Step = StepOrder.CarController + 1)]
public sealed class AerodynamicForce : CarComponent
{
    /// <summary>Newtons.</summary>
    public float MaxForwardForce;

    /// <summary>Newtons; negative presses down.</summary>
    public float MaxUpForce = -1000;

    /// <summary>m/s.</summary>
    public float MaxSpeed = 100;

    private VehicleController _vehicle = null!;

    protected override void OnStarted()
    {
        if (SceneObject.GetComponentInParent<VehicleController>() is { } vehicle)
        {
            _vehicle = vehicle;
            return;
        }

        Log.Error("VehicleController not found", this);
        Destroy(this);
    }

    protected override void OnPhysicsStep()
    {
        if (_vehicle is { } vehicle)
        {
            Vector3 force = Transform.TransformDirection(new Vector3(0, MaxUpForce, MaxForwardForce));
            vehicle.RB.AddForceAtPosition(force * (vehicle.CurrentSpeed / MaxSpeed).Clamp(), Transform.Position);
        }
    }
}
