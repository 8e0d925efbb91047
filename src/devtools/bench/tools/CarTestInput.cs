/*
 * Takes the place of the player's controls on a car: OnCreated puts this component into the
 * controller's CarControl, and the setters store values that can be read from the properties. Only
 * steering is smoothed, by OnFrame; gear, reset and light commands are passed straight on and do
 * nothing when their component is absent. OnDestroyed takes the control out again.
 */
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Drives a test car in a player's place: takes the same commands, and holds them until the next one.</summary>
public sealed class CarTestInput : Component, ICarControl, ISetInput
{
    /// <summary>Of the full lock, a second.</summary>
    public float HorizontalChangeSpeed = 10;

    private CarController? _carController;

    public float Vertical => 0;

    public float Horizontal { get; private set; }

    public float TargetHorizontal { get; private set; }

    public float InputVertical { get; private set; }

    public float InputHorizontal { get; private set; }

    public float Acceleration { get; private set; }

    public float BrakeReverse { get; private set; }

    public float Pitch { get; private set; }

    public bool HandBrake { get; private set; }

    public bool Boost { get; private set; }

    private CarController? Car => _carController is { } car && car ? car : null;

    private CarLighting? Lights => GetComponent<CarLighting>();

    public void SetAcceleration(float value)
    {
        // Both pedals write this axis, so the later call wins: SetAcceleration(1) followed by
        // SetBrakeReverse(0) leaves it at 0 while Acceleration stays 1. A negative value leaves it
        // alone.
        InputVertical = value >= 0 ? value : InputVertical;
        Acceleration = value;
    }

    public void SetBrakeReverse(float value)
    {
        InputVertical = value >= 0 ? -value : InputVertical;
        BrakeReverse = value;
    }

    /// <summary>
    /// Horizontal is not set here; OnFrame moves it there, from 0 to 1 in 0.1 seconds at the
    /// default speed.
    /// </summary>
    public void SetSteer(float value) => InputHorizontal = TargetHorizontal = value;

    public void SetPitch(float value) => Pitch = value;

    public void SetHandBrake(bool value) => HandBrake = value;

    public void SetBoost(bool value) => Boost = value;

    public void NextGear() => Car?.NextGear();

    public void PrevGear() => Car?.PrevGear();

    public void ResetCar() => Car?.ResetVehicle();

    public void RestoreCar() => Car?.RestoreVehicle();

    public void SwitchLights() => Lights?.SwitchMainLights();

    public void SwitchLeftTurnSignal() => Lights?.TurnsEnable(CarLighting.States.Left);

    public void SwitchRightTurnSignal() => Lights?.TurnsEnable(CarLighting.States.Right);

    public void SwitchAlarm() => Lights?.TurnsEnable(CarLighting.States.Alarm);

    protected override void OnCreated()
    {
        _carController = GetComponent<CarController>();
        _carController?.CarControl = this;
    }

    protected override void OnFrame() => Horizontal = MathEx.MoveTowards(Horizontal, TargetHorizontal, HorizontalChangeSpeed * Clock.DeltaTime);

    protected override void OnDestroyed()
    {
        // Another control may have been put in since, and that one must stay.
        if (Car is { } car && ReferenceEquals(car.CarControl, this))
        {
            car.CarControl = null;
        }
    }
}
