using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>The local player at his keyboard.</summary>
public class CarControllerInput : InitializePlayer, ICarControl, ISetInput
{
    /// <summary>Of the full lock, per second: a tap is a small correction.</summary>
    public float HorizontalChangeSpeed = 10;

    public Key HandBrakeKey = Key.Space;
    public Key BoostKey = Key.LeftAlt;
    public Key ResetCarKey = Key.R;

    private float _acceleration;
    private float _brakeReverse;
    private bool _handBrake;

    public float Acceleration => OverrideAcceleration ?? _acceleration;

    public float BrakeReverse => OverrideBrakeReverse ?? _brakeReverse;

    public bool HandBrake => OverrideHandBrake ?? _handBrake;

    public float Vertical { get; private set; }

    public float Horizontal { get; private set; }

    public float TargetHorizontal { get; private set; }

    public float InputVertical { get; private set; }

    public float InputHorizontal { get; private set; }

    public float Pitch { get; private set; }

    public bool Boost { get; private set; }

    /// <summary>Holds the throttle whatever the player does; null gives it back.</summary>
    [Transient]
    public float? OverrideAcceleration { get; set; }

    [Transient]
    public float? OverrideBrakeReverse { get; set; }

    [Transient]
    public bool? OverrideHandBrake { get; set; }

    public void SetAcceleration(float value)
    {
        _acceleration = value;
        InputVertical = value >= 0 ? value : InputVertical;
    }

    public void SetBrakeReverse(float value)
    {
        _brakeReverse = value;
        InputVertical = value >= 0 ? -value : InputVertical;
    }

    public void SetSteer(float value) => InputHorizontal = TargetHorizontal = value;

    public void SetPitch(float value) => Pitch = value;

    public void SetHandBrake(bool value) => _handBrake = value;

    public void SetBoost(bool value) => Boost = value;

    public void NextGear() => Physical?.NextGear();

    public void PrevGear() => Physical?.PrevGear();

    public void ResetCar() => Physical?.ResetVehicle();

    public void RestoreCar() => Physical?.RestoreVehicle();

    public override void UnInit()
    {
        if (Physical is { } car)
        {
            car.CarControl = null;
        }

        base.UnInit();
    }

    private CarController? Physical => carController is { } car && car ? car : null;

    protected override void Init(CarController car)
    {
        base.Init(car);
        car.CarControl = this;
    }

    protected override void OnFrame()
    {
        Horizontal = MathEx.MoveTowards(Horizontal, TargetHorizontal, HorizontalChangeSpeed * Clock.DeltaTime);
        Vertical = Input.Axis("Vertical");
        SetSteer(Input.Axis("Horizontal"));
        SetAcceleration(Vertical.Clamp(0, 1));
        SetBrakeReverse(-Vertical.Clamp(-1, 0));
        InputVertical = Vertical;
        SetHandBrake(Input.IsHeld(HandBrakeKey));
        SetBoost(Input.IsHeld(BoostKey));
        if (Input.WasPressed(ResetCarKey))
        {
            ResetCar();
        }
    }
}
