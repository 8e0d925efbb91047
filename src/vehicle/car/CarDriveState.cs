using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Notices when the car lies on its roof, and when something stopped it dead.</summary>
[CallbackOrder(Step = StepOrder.CarController + 1)]
public sealed class CarDriveState : CarComponent
{
    /// <summary>Degrees.</summary>
    public float RollOverAngleThreshold = 90;

    /// <summary>km/h.</summary>
    public float FastMovingSpeedThreshold = 50;

    /// <summary>km/h; a fast car that falls below it at once has crashed.</summary>
    public float CrashedSpeedThreshold = 10;

    /// <summary>Seconds.</summary>
    public float CrashedMaxDuration = 5;

    /// <summary>Our solver spreads a crash over a few steps; this many count as one moment.</summary>
    private const int MomentSteps = 5;

    private readonly Vector3[] _velocities = new Vector3[MomentSteps];
    private CarController _car = null!;
    private int _step;
    private bool _hasBeenFast;
    private float _crashedSeconds;

    [Transient]
    public DriveState DriveState { get; set; }

    protected override void OnCreated() => _car = GetComponent<CarController>()!;

    protected override void OnPhysicsStep()
    {
        if (CarUtil.IsFlippedOver(_car, RollOverAngleThreshold))
        {
            DriveState = DriveState.FlipOver;
            return;
        }

        DriveState = DriveState == DriveState.FlipOver ? DriveState.Normal : DriveState;
        float speed = _car.SpeedInHour;
        ref Vector3 before = ref _velocities[_step];

        // A car that bounces off has lost its way as well.
        float speedBefore = before.Length() * CarMotion.KPHMult;
        float left = speedBefore > 0 ? Vector3.Dot(_car.RB.Velocity, before) / before.Length() * CarMotion.KPHMult : 0;
        if (_hasBeenFast && speedBefore > FastMovingSpeedThreshold && left < CrashedSpeedThreshold)
        {
            DriveState = DriveState.Crashed;
            _hasBeenFast = false;
            _crashedSeconds = 0;
        }

        _hasBeenFast |= speed > FastMovingSpeedThreshold;
        before = _car.RB.Velocity;
        _step = (_step + 1) % MomentSteps;
        if (DriveState == DriveState.Crashed)
        {
            _crashedSeconds += Clock.FixedStep;
            DriveState = _crashedSeconds > CrashedMaxDuration || speed > FastMovingSpeedThreshold ? DriveState.Normal : DriveState;
        }
    }
}
