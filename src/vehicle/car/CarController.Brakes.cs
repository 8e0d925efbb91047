using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <content>Brakes, and what keeps wheels from locking and spinning.</content>
public partial class CarController
{
    /// <summary>m/s below which both pedals together burn the tyres.</summary>
    private const float BurnSpeed = 5;

    /// <summary>0 to 1.</summary>
    [Transient]
    public float CurrentBrake { get; set; }

    /// <summary>What traction control leaves of the torque.</summary>
    [Transient]
    public float TCSMultiplayer { get; set; } = 1;

    /// <summary>A locking wheel was let go in this step.</summary>
    [Transient]
    public bool ABSIsActive { get; set; }

    /// <summary>How much of the tuned traction control the ground asks for. The car's own: its settings belong to every car of the model.</summary>
    [Transient]
    public float TractionShare { get; set; } = 1;

    public override bool InHandBrake => !BlockControl && CarControl is { HandBrake: true };

    /// <summary>Strength of the traction control on this ground, 0 to 1.</summary>
    public float TractionControl => Steer.TCS * TractionShare;

    private void UpdateTractionControl()
    {
        TCSMultiplayer = 1;
        if (TractionControl <= 0 || CurrentAcceleration <= 0.1f || DriveWheels.Count == 0)
        {
            return;
        }

        float slip = 0;
        foreach (Wheel wheel in DriveWheels)
        {
            slip += wheel.ForwardSlipNormalized;
        }

        TCSMultiplayer = (4 - TractionControl - (2 * slip / DriveWheels.Count)).Clamp();
    }

    private void StepBrakeLogic()
    {
        ABSIsActive = false;
        IsBurningTire = false;
        if (InHandBrake)
        {
            foreach (Wheel wheel in Wheels)
            {
                wheel.SetHandBrake(true);
            }

            return;
        }

        IsBurningTire = CurrentAcceleration > 0 && CurrentBrake > 0 && CurrentSpeed < BurnSpeed;
        bool hasAntiLock = !IsBurningTire && Steer.ABS > 0 && CurrentBrake > 0;
        float locking = 2.8f - (1.2f * Steer.ABS);
        foreach (Wheel wheel in Wheels)
        {
            bool isLocking = hasAntiLock && wheel.ForwardSlipNormalized > locking;
            ABSIsActive |= isLocking;
            wheel.SetBrakeTorque(isLocking || (IsBurningTire && wheel.DriveWheel) ? 0 : CurrentBrake);
        }

        // Nobody touches anything: a car stands where it was left, on slopes as well.
        if (VehicleDirection == 0 && CurrentAcceleration == 0 && CurrentBrake == 0)
        {
            foreach (Wheel wheel in Wheels)
            {
                wheel.ForceHandBrake();
            }
        }
    }
}
