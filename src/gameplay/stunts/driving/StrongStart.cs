using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>Pulling away so hard that the front wheels leave the ground.</summary>
public sealed class StrongStart : MultiplyScorer
{
    private float _startedAt = float.MinValue;
    private float _setDownAt = float.MinValue;

    public float SpeedKmh = 5;

    /// <summary>Turns a minute of the rear wheels.</summary>
    public float Rpm = 200;

    /// <summary>Seconds after the start.</summary>
    public float Seconds = 3;

    public override void OnUpdate(float dt)
    {
        // A repair lifts the car while its wheels still spin, and drops it.
        _setDownAt = Car.RB.IsKinematic ? Now : _setDownAt;
        if (Now - _setDownAt <= Seconds || !(Car.CarControl?.Acceleration > 0))
        {
            return;
        }

        if (Car.SpeedInHour <= SpeedKmh)
        {
            _startedAt = Now;
        }

        if (Now - _startedAt <= Seconds
            && Car is { FL_Wheel.IsGrounded: false, FR_Wheel.IsGrounded: false, VehicleIsGrounded: true }
            && Spins(Car.BL_Wheel) && Spins(Car.BR_Wheel))
        {
            _startedAt = float.MinValue;
            RequestExecute();
        }
    }

    private bool Spins(Wheel? wheel) => wheel?.RPM >= Rpm;
}
