namespace Tovan.Vantorra.Car;

/// <summary>Commands to a driver's input, from buttons on the screen, scripts and behaviours of the car.</summary>
public interface ISetInput
{
    void SetAcceleration(float value);

    void SetBrakeReverse(float value);

    void SetSteer(float value);

    void SetPitch(float value);

    void NextGear();

    void PrevGear();

    void SwitchLights();

    void SwitchLeftTurnSignal();

    void SwitchRightTurnSignal();

    void SwitchAlarm();

    void ResetCar();

    void RestoreCar();

    void SetHandBrake(bool value);

    void SetBoost(bool value);
}
