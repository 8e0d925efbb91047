using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Calms the spin of a car that leaps, and tells all others that it does.</summary>
[CallbackOrder(Step = StepOrder.LeapStabiliser)]
public sealed class LeapStabilizer : CarComponent
{
    private CarController _car = null!;
    private float _usualDrag;
    private bool _hasDrag;

    /// <summary>Absent while the car does not leap; true while somebody else turns it.</summary>
    public bool? IsRevoke { get; private set; }

    public bool IsLeaping => IsRevoke.HasValue;

    /// <summary>The tuned one: the little that is left on the ground calms every slide.</summary>
    private float UsualDrag => _car.Parameter is { } parameter ? parameter.Rigidbody.AngularDrag : _usualDrag;

    /// <summary>Somebody turns the car: it spins freely.</summary>
    public void Revoke()
    {
        _car.RB.AngularDrag = 0;
        _hasDrag = true;
        IsRevoke = true;
    }

    /// <summary>Nobody turns it any more.</summary>
    public void Invoke()
    {
        _hasDrag = false;
        IsRevoke = false;
    }

    protected override void OnCreated()
    {
        _car = GetComponent<CarController>()!;
        _usualDrag = GetComponent<Engine.Physics.Body>()!.AngularDrag;
    }

    protected override void OnPhysicsStep()
    {
        Config config = _car.CarComponents.LeapStabilizer;
        float speed = _car.SpeedInHour;

        // At the top of a steep jump a car may hang almost still: that is no landing.
        if (_car.VehicleIsGrounded || _car.ColliderIsGrounded || !(IsLeaping || speed >= config.LeapSpeed))
        {
            _hasDrag = false;
            IsRevoke = null;
            _car.RB.AngularDrag = UsualDrag;
            return;
        }

        if (!_hasDrag)
        {
            float share = MathEx.InverseLerp(config.LeapSpeed, config.leapSpeedMax, speed);
            _car.RB.AngularDrag = MathEx.Lerp(config.curAngularDragMin, config.curAngularDragMax, share);
        }

        _hasDrag = true;
        IsRevoke = false;
    }

    [ContentRecord]
    public sealed class Config
    {
        /// <summary>km/h from which on a car off the ground leaps.</summary>
        public float LeapSpeed = 20;

        public float leapSpeedMax = 80;
        public float curAngularDragMin = 0.8f;
        public float curAngularDragMax = 2.2f;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
