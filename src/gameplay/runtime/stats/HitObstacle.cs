using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Counts crashes: speed that is lost within one physics step. All speeds are km/h.</summary>
internal sealed class HitObstacle
{
    private const float speed_threshold = 70;
    private const float speed_gear_min = 30;
    private const float speed_gear_max = 60;

    private bool inFastMoving;
    private float lastSpeedInHour;
    private int _heavy;
    private int _mild;

    public void Begin(CarController car)
    {
        (_heavy, _mild, lastSpeedInHour, inFastMoving) = (0, 0, 0, false);
        car.OnPhysicsStep += Step;
    }

    public void End(CarController car) => car.OnPhysicsStep -= Step;

    public void Report(int uid, int pk_id, int type) => InGameTrackUtil.HitObstacle(uid, pk_id, type, _heavy, _mild);

    private void Step(VehicleController car)
    {
        float speed = car.SpeedInHour;
        if (!inFastMoving)
        {
            inFastMoving = speed > speed_threshold;
        }
        else if (lastSpeedInHour > speed_threshold && speed < speed_gear_max)
        {
            inFastMoving = false;
            _ = speed < speed_gear_min ? _heavy++ : _mild++;
        }

        lastSpeedInHour = speed;
    }
}
