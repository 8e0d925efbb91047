using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Lets the car that is seen sink into soft ground, smoothly, and lifts it again on firm ground and in the air.</summary>
[CallbackOrder(Step = StepOrder.CarDownMesh)]
public sealed class CarMoveDownMesh : CarComponent
{
    /// <summary>Ripples of hard and soft ground must not shake the car: the firmest of the last steps counts.</summary>
    private const int RememberedSteps = 10;

    private const float LeastChange = 0.0001f;

    private readonly float[] _depths = new float[RememberedSteps];
    private CarController _car = null!;
    private LeapStabilizer? _leap;
    private SinkMotion _motion;
    private int _at;
    private float _target;
    private float _timer;
    private float _shown;

    /// <summary>The ground that the car is to follow.</summary>
    [Transient]
    public CarDownParm CarDownParmData { get; set; }

    /// <summary>Metres that the car is moved, negative for down.</summary>
    public float GetCarDown { get; private set; }

    /// <summary>The firmest ground of late.</summary>
    private float GetH
    {
        get
        {
            float highest = _depths[0];
            foreach (float depth in _depths)
            {
                highest = MathF.Max(highest, depth);
            }

            return highest;
        }
    }

    protected override void OnCreated()
    {
        _car = GetComponent<CarController>()!;
        _leap = GetComponent<LeapStabilizer>();
    }

    protected override void OnPhysicsStep()
    {
        if (_leap is not { } leap)
        {
            return;
        }

        if (!leap.IsLeaping)
        {
            _depths[_at] = CarDownParmData.isOn ? CarDownParmData.H : 0;
            _at = (_at + 1) % RememberedSteps;
        }

        if (!_car.CarComponents.CarMoveDownMesh.isOnMoveDown)
        {
            return;
        }

        float target = leap.IsLeaping ? 0 : GetH;
        if (MathF.Abs(target - _target) > LeastChange)
        {
            _target = target;
            _timer = 0;
            _motion = Plan();
        }

        if (_motion.Seconds > 0)
        {
            _timer += Clock.FixedStep;
            GetCarDown = _target + _motion.At(_timer);
            _motion = _timer >= _motion.Seconds ? default : _motion;
        }

        Show(leap.IsLeaping);
    }

    /// <summary>m/s into the ground; 0 or below on the flat.</summary>
    private float GetVy()
    {
        Vector3 velocity = _car.RB.Velocity;
        float speed = velocity.Length();
        bool isFound = PhysicsWorld.Raycast(Transform.Position + new Vector3(0, 2, 0), -Vector3.UnitY, out RayHit hit, layerMask: GroundMotion.GroundMask);
        return speed < 0.00001f || !isFound ? 0 : -velocity.Y * Vector3.Dot(velocity, hit.Normal) / speed;
    }

    private SinkMotion Plan()
    {
        (Vector2 seconds, Vector2 middle) = CarStaticData.Instance.GetTVT(_car.RB.Mass);
        float speed = GetVy() * CarDownParmData.velocityAttenuation;
        float offset = GetCarDown - _target;
        if (speed >= 0 || _target == 0)
        {
            return SinkMotion.Make(0, seconds.Y, offset);
        }

        // A faster fall sinks in less time, from the longest toward the shortest.
        float rate = -MathF.Log((middle.Y - seconds.X) / (seconds.Y - seconds.X)) / middle.X;
        float time = seconds.X + ((seconds.Y - seconds.X) * MathF.Exp(rate * speed));
        return SinkMotion.Make(speed, float.IsFinite(time) ? time : seconds.Y, offset);
    }

    private void Show(bool isLeaping)
    {
        // Also at rest: the car may wear another view by now.
        _car.CarView?.SetTransformOffset(new Vector3(0, GetCarDown, 0), null);
        if (isLeaping && _shown != GetCarDown)
        {
            // What is seen stays where it is while the offset goes.
            _car.RB.MovePosition(Transform.Position + new Vector3(0, _shown - GetCarDown, 0));
        }

        _shown = GetCarDown;
    }

    [ContentRecord]
    public sealed class Config
    {
        public bool isOnMoveDown = true;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
