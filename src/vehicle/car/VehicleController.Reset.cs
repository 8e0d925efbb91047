using System.Collections;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <content>Putting a car right where it stands.</content>
public partial class VehicleController
{
    private const float ResetDelaySeconds = 2 / 3f;

    public event Action? BeforeResetVehicleAction;

    public event Action? AfterResetVehicleAction;

    /// <summary>Stops the car and levels it; place and heading stay.</summary>
    public virtual void ResettingVehicle(bool changeRotation = true, bool resetRigidbody = true)
    {
        if (resetRigidbody && !RB.IsKinematic)
        {
            RB.Velocity = RB.AngularVelocity = default;
        }

        if (changeRotation)
        {
            Transform.Rotation = Rotations.FromEuler(new Vector3(0, Transform.EulerAngles.Y, 0));
        }
    }

    /// <summary>Resets after a moment, for whoever wants to dim the picture meanwhile.</summary>
    public void ResetVehicle()
    {
        BeforeResetVehicleAction?.Invoke();
        StartRoutine(ResetLater());
    }

    /// <summary>Repairs all damage.</summary>
    public virtual void RestoreVehicle()
    {
        if (GetComponent<VehicleDamageController>() is { } damage)
        {
            damage.RestoreCar(immediately: false);
        }
        else
        {
            Kernel.Log.Error("VehicleDamageController component not found");
        }
    }

    private IEnumerator ResetLater()
    {
        yield return GameTask.Delay(ResetDelaySeconds);
        ResettingVehicle();
        AfterResetVehicleAction?.Invoke();
    }
}
