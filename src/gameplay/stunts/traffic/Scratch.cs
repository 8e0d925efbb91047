/*
 * Starts a look when the car hits a car body outside the pause and at no less than the first
 * speed, then grades the speed left 0.1 s later, so that a touch which brakes the car is judged by
 * the slower speed.
 */
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>Touching another car without losing speed, graded by that speed.</summary>
public sealed class Scratch : MultiplyScorer
{
    private const double SecondsBeforeLook = 0.1;

    private float _pauseUntil;

    /// <summary>km/h of each grade.</summary>
    public List<float> Speeds = [60, 120, 160];

    public float PauseSeconds = 3;

    protected override void Begin()
    {
        // Held in a local, so that the handler is removed from the very car it was added to.
        CarController car = Car;
        Hear(() => car.CollisionAction += OnCarEnterCollision, () => car.CollisionAction -= OnCarEnterCollision);
    }

    private void OnCarEnterCollision(VehicleController car, Contact contact)
    {
        if (Now >= _pauseUntil && contact.OtherLayer == Layers.CarBody && car.SpeedInHour >= Speeds[0])
        {
            _pauseUntil = Now + PauseSeconds;
            Look().Forget();
        }
    }

    private async GameTask Look()
    {
        await GameTask.Delay(SecondsBeforeLook, ((ILifetime)this).DestroyToken);
        RequestExecute(GradeOf(Speeds, Car.SpeedInHour));
    }
}
