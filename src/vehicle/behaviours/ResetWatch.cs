using System.Numerics;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Car;

/// <summary>When the player may have his car put back, and when he needs it. Matches and lessons share it.</summary>
/// <remarks>Driving charges it. It calls when the car hangs somewhere or lies on its side or roof, and when the pedals no longer move it.</remarks>
public sealed class ResetWatch
{
    /// <summary>The height of the car's upward direction below which its wheels are no use.</summary>
    private const float TippedOver = 0.35f;

    private float _chargedSeconds;
    private float _hangingSeconds;
    private float _tryingSeconds;
    private Vector3? _triedFrom;

    /// <summary>It calls since the pedals did not help; only getting away ends that.</summary>
    private bool _isHeld;

    /// <summary>From 0 to 1.</summary>
    public float Charge { get; private set; }

    public bool IsReady => Charge >= 1;

    /// <summary>The car will not get on by itself: he should be told of the key.</summary>
    public bool IsNeeded { get; private set; }

    /// <summary>It stands on its wheels and lacks power: a repair helps where it is.</summary>
    public bool IsWornOut { get; private set; }

    /// <summary>Each frame.</summary>
    public void Step(ICar car, CarRewind rules, bool isOnPedals, float dt)
    {
        float pedalSeconds = isOnPedals ? dt : 0;
        _chargedSeconds = MathF.Min(_chargedSeconds + pedalSeconds, rules.ChargeTime);
        WatchWheels(car, rules, dt);
        WatchEffort(car, rules, pedalSeconds);
        if (IsWornOut && !CarUtil.IsWornOut(car))
        {
            // Repaired: now he gets on.
            Calm();
        }

        IsWornOut = _isHeld && CarUtil.IsWornOut(car);
        if (IsNeeded && _triedFrom is { } from && Vector3.Distance(from, car.LogicTransform.Position) > rules.CumulativeTimeResetDis)
        {
            Calm();
        }

        // Who is told to use it can.
        Charge = IsNeeded || rules.ChargeTime <= 0 ? 1 : _chargedSeconds / rules.ChargeTime;
    }

    /// <summary>The car stands well, or is on its way.</summary>
    public void Clear()
    {
        Calm();
        Charge = _chargedSeconds = 0;
    }

    /// <summary>Without ground below the wheels and hardly moving.</summary>
    private void WatchWheels(ICar car, CarRewind rules, float dt)
    {
        bool hasWheels = car.VehicleIsGrounded && car.LogicTransform.Up.Y > TippedOver;
        if (!hasWheels && car.SpeedInHour <= rules.ResetSpeedThreshold)
        {
            _hangingSeconds += dt;
            if (_hangingSeconds >= rules.ResetTimeThreshold)
            {
                Call();
            }
        }
        else if (!_isHeld)
        {
            _hangingSeconds = 0;
            IsNeeded = false;
        }
    }

    /// <summary>On the pedals and hardly moving.</summary>
    private void WatchEffort(ICar car, CarRewind rules, float pedalSeconds)
    {
        bool isTrying = car.CarControl is { } driver && (driver.Acceleration != 0 || driver.BrakeReverse != 0) && !car.InHandBrake && !car.IsBurningTire;
        if (isTrying && car.SpeedInHour <= rules.ResetSpeedThreshold2)
        {
            _triedFrom ??= car.LogicTransform.Position;
            _tryingSeconds += pedalSeconds;
            if (_tryingSeconds >= rules.ResetTimeThreshold2 && !IsNeeded)
            {
                _isHeld = true;
                Call();
            }
        }
        else if (!IsNeeded)
        {
            // Short stops must not add up to a long one.
            _triedFrom = null;
            _tryingSeconds = 0;
        }
    }

    private void Call()
    {
        if (!IsNeeded)
        {
            IsNeeded = true;
            Kernel.Event.Invoke(EventName.TIP_CAR_REWIND);
        }
    }

    private void Calm()
    {
        (IsNeeded, _isHeld, _triedFrom) = (false, false, null);
        _hangingSeconds = _tryingSeconds = 0;
    }
}
