using Tovan.Engine.Motion;

namespace Tovan.Vantorra.Car;

/// <summary>Dims the picture for the moment in which the car is put right.</summary>
public sealed class UIFading : InitializePlayer
{
    private Animator? _animation;

    public override void UnInit()
    {
        if (carController is { } car && car)
        {
            car.BeforeResetVehicleAction -= Play;
        }

        base.UnInit();
    }

    public void Play()
    {
        if (_animation)
        {
            _animation.Play("Fade");
        }
    }

    protected override void Init(CarController car)
    {
        base.Init(car);
        car.BeforeResetVehicleAction += Play;
    }

    protected override void OnCreated() => _animation = SceneObject.GetComponentInChildren<Animator>(includeInactive: true);

    protected override void OnDestroyed() => UnInit();
}
