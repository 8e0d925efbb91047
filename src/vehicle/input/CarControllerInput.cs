using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Car;

/// <summary>The hands of the local player: what keys, gamepad and buttons on the screen tell the car.</summary>
/// <remarks>Commands such as reset, view and boost are read here and nowhere else, so that no press counts twice.</remarks>
public partial class CarControllerInput : InitializePlayer, ICarControl, ISetInput
{
    /// <summary>Of the full lock, per second: a tap is a small correction.</summary>
    public float HorizontalChangeSpeed = 10;

    private float _acceleration;
    private float _brakeReverse;
    private bool _handBrake;
    private bool _autoAccelerate;

    /// <summary>The player wants another view.</summary>
    public event Action? OnChangeViewAction;

    public event Action? OnDestroyAction;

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

    /// <summary>None on cars without lamps.</summary>
    private CarLighting? Lights => Physical?.GetComponent<CarLighting>();

    private CarController? Physical => carController is { } car && car ? car : null;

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

    public void SetOverrideAcceleration(float? value) => OverrideAcceleration = value;

    public void SetOverrideBrakeReverse(float? value) => OverrideBrakeReverse = value;

    public void SetOverrideHandBrake(bool? value) => OverrideHandBrake = value;

    public void NextGear() => Physical?.NextGear();

    public void PrevGear() => Physical?.PrevGear();

    public void ResetCar() => Physical?.ResetVehicle();

    public void RestoreCar() => Physical?.RestoreVehicle();

    public void SwitchLights() => Lights?.SwitchMainLights();

    public void SwitchLeftTurnSignal() => Lights?.TurnsEnable(CarLighting.States.Left);

    public void SwitchRightTurnSignal() => Lights?.TurnsEnable(CarLighting.States.Right);

    public void SwitchAlarm() => Lights?.TurnsEnable(CarLighting.States.Alarm);

    public void ChangeView() => OnChangeViewAction?.Invoke();

    public override void UnInit()
    {
        if (Physical is { } car)
        {
            car.CarControl = null;
        }

        base.UnInit();
    }

    public override string ToString() => FormattableString.Invariant(
        $"Acceleration: {Acceleration}, BrakeReverse: {BrakeReverse}, Vertical: {Vertical}, Horizontal: {Horizontal}, InputVertical: {InputVertical}, InputHorizontal: {InputHorizontal}, Pitch: {Pitch}, HandBrake: {HandBrake}, Boost: {Boost}");

    protected override void Init(CarController car)
    {
        base.Init(car);
        car.CarControl = this;
    }

    protected override void OnEnabled() => this.ListenWhileEnabled(EventName.SET_INPUT_AUTO_ACCELERATE, isOn => _autoAccelerate = isOn);

    protected override void OnDestroyed() => OnDestroyAction?.Invoke();

    protected override void OnFrame()
    {
        Horizontal = MathEx.MoveTowards(Horizontal, TargetHorizontal, HorizontalChangeSpeed * Clock.DeltaTime);
        ReadLook();
        if (!IsPedalPressed())
        {
            ReadDevices();
        }
    }

    protected override void OnPhysicsStep()
    {
        if (Physical is { } car && Input.IsHeld(RotateKey))
        {
            car.RB.MoveRotation(Rotations.AngleAxis(Clock.FixedStep * RotateSpeed, System.Numerics.Vector3.UnitY) * car.RB.Rotation);
        }
    }
}
