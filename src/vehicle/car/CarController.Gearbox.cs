using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <content>Torque through the gears to the wheels, and which gear.</content>
public partial class CarController
{
    /// <summary>Engine revolutions a minute by which a wheel may outrun the engine before it is held back.</summary>
    private const float SlackRpm = 400;

    private int _currentGear;
    private float _changeGearTimer;

    /// <summary>With the new gear.</summary>
    public event Action<int>? OnChangeGearAction;

    /// <summary>-1 reverse, 0 neutral, 1 and up forward.</summary>
    [Transient]
    public int CurrentGear
    {
        get => _currentGear;
        set
        {
            if (_currentGear != value)
            {
                _currentGear = value;
                OnChangeGearAction?.Invoke(value);
            }
        }
    }

    public int CurrentGearIndex => CurrentGear + 1;

    public int MaxGear => Gearbox.GearsRatio.Count;

    public bool InChangeGear => _changeGearTimer > 0;

    /// <summary>Reverse, neutral, then the forward gears, final drive included.</summary>
    public IReadOnlyList<float> AllGearsRatio { get; private set; } = [0, 0];

    public float CurGearRatio() => AllGearsRatio[CurrentGearIndex];

    /// <summary>Of the next lower gear.</summary>
    public float PreGearRatio() => AllGearsRatio[CurrentGearIndex - 1];

    public override bool InRGear() => CurrentGear == -1;

    public override bool InNGear() => CurrentGear == 0;

    public void NextGear()
    {
        if (!InChangeGear && CurrentGear < MaxGear)
        {
            CurrentGear++;
            _changeGearTimer = Gearbox.ChangeUpGearTime;
            PlayBackfireWithProbability();
        }
    }

    public void PrevGear()
    {
        if (!InChangeGear && CurrentGear >= 0)
        {
            CurrentGear--;
            _changeGearTimer = Gearbox.ChangeDownGearTime;
        }
    }

    private void StepTransmission()
    {
        DriveTheWheels();
        if (InChangeGear)
        {
            _changeGearTimer -= Clock.FixedStep;
        }

        if (!InChangeGear && Gearbox.AutomaticGearBox)
        {
            ShiftByItself();
        }
    }

    private void DriveTheWheels()
    {
        if (CurrentAcceleration == 0 || (!Gearbox.HasRGear && CurrentGear < 0))
        {
            foreach (Wheel wheel in Wheels)
            {
                wheel.SetMotorTorque(0, forceSetTorque: true);
            }

            return;
        }

        float ratio = CurGearRatio();
        float torque = InChangeGear ? 0 : CurrentAcceleration * CurrentMotorTorque * MaxMotorTorque * ratio;
        float limit = ratio == 0 ? 0 : EngineRPM / ratio;
        float slack = ratio == 0 ? 0 : MathF.Abs(SlackRpm / ratio);
        foreach (Wheel wheel in DriveWheels)
        {
            float rpm = wheel.RPM;
            float share = limit != 0 && limit * rpm >= 0 ? MathF.Abs(rpm) / (slack + MathF.Abs(limit)) : 0;

            // A wheel that outruns the engine is held back by it.
            wheel.SetMotorTorque(share >= 1 ? torque * (1 - share) : torque);
        }
    }

    private void ShiftByItself()
    {
        bool isSlipping = false;
        bool isGrounded = false;
        float rpm = 0;
        foreach (Wheel wheel in DriveWheels)
        {
            isSlipping |= wheel.ForwardSlipNormalized > 0.9f;
            isGrounded |= wheel.IsGrounded;
            rpm += wheel.RPM;
        }

        // Rolling backward the engine runs free: the top gear, where it would climb to, cannot pull the car out again.
        bool isPulling = CurrentGear == 0 || rpm > 0;
        if (!isSlipping && isGrounded && isPulling && EngineRPM > Engine.RPMToNextGear && CurrentGear >= 0 && CurrentGear < MaxGear)
        {
            NextGear();
        }
        else if (CurrentGear >= 1 && !(CurrentGear == 1 && EngineRPM + 10 > MinRPM)
            && Engine.RPMToNextGear - Engine.RPMToPrevGearDiff > EngineRPM / CurGearRatio() * PreGearRatio())
        {
            PrevGear();
        }

        if (InNGear() && (CurrentBrake > 0 || CurrentAcceleration > 0))
        {
            CurrentGear = CurrentBrake > 0 ? -1 : 1;
            return;
        }

        bool isRolling = VehicleDirection != 0 && (CurrentGear >= 0 || rpm <= 0);
        if (!isRolling && CurrentAcceleration == 0)
        {
            CurrentGear = 0;
        }
    }
}
