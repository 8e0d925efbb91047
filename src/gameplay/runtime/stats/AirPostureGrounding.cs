using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Grades the landings after real flights, and counts those after mere hops.</summary>
internal sealed class AirPostureGrounding
{
    private bool isAirPostureActive;
    private int num;
    private CarController? _car;

    public void Begin(CarController car)
    {
        _car = car;
        num = 0;
        car.OnVehicleGrounded += OnGrounded;
        if (car.GetComponent<EvaluateSystem>() is { } landings)
        {
            landings.StartFly += OnFlight;
        }

        if (car.SceneObject.GetComponentInChildren<SuspensionSlow>() is { } suspension)
        {
            suspension.OnSuspensionSlowGrounded += OnGraded;
        }
    }

    public void End(CarController car)
    {
        car.OnVehicleGrounded -= OnGrounded;
        if (car.GetComponent<EvaluateSystem>() is { } landings)
        {
            landings.StartFly -= OnFlight;
        }

        if (car.SceneObject.GetComponentInChildren<SuspensionSlow>() is { } suspension)
        {
            suspension.OnSuspensionSlowGrounded -= OnGraded;
        }
    }

    public void Report(CarController car) => InGameTrackUtil.AirPostureGroundingInTime(car.Uid(), num);

    private void OnFlight() => isAirPostureActive = true;

    private void OnGraded(float slowValue) => InGameTrackUtil.AirPostureGroundingOutTime(_car.Uid(), slowValue >= 0.95f ? "S" : slowValue >= 0.85f ? "A" : "B");

    private void OnGrounded()
    {
        num += isAirPostureActive ? 0 : 1;
        isAirPostureActive = false;
    }
}
