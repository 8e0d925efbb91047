using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Samples a body in each physics step and remembers the last three motions, the newest last.</summary>
public abstract class VelocityProvider : Component
{
    /// <summary>Share of the speed that a turn may change.</summary>
    private const float SteadySpeed = 0.003f;

    public readonly Vector3[] _acceleration = new Vector3[3];
    public readonly Vector3[] _velocity = new Vector3[3];
    public readonly double[] _velocityTime = new double[3];
    public readonly double[] _accelerationTime = new double[3];
    public readonly Vector3[] _angularVelocity = new Vector3[3];
    public readonly Vector3[] _angularAcceleration = new Vector3[3];

    /// <summary>Degrees per second from which on a body counts as turning on a circle.</summary>
    public float CircularTurnThreshold = 15;

    protected Body _rigidbody = null!;
    protected Vector3 _position;
    protected Quaternion _rotation = Quaternion.Identity;
    private float _circleTurnRate;

    public Vector3 AccelerationAvg2 => (_acceleration[1] + _acceleration[2]) * 0.5f;

    public Vector3 AccelerationAvg3 => (_acceleration[0] + _acceleration[1] + _acceleration[2]) * 0.33333334f;

    public virtual void SetTeleported(bool keepVelocity)
    {
        if (!keepVelocity)
        {
            Clear();
        }
    }

    /// <summary>Gives the time of the newest sample.</summary>
    public double GetLatestSnapShot(
        out Vector3 position, out Vector3 velocity, out Vector3 acceleration, out Quaternion rotation, out Vector3 angularVelocity, out float circleAngularVelocityDegrees)
    {
        (position, velocity, acceleration) = (_position, _velocity[2], _acceleration[2]);
        (rotation, angularVelocity, circleAngularVelocityDegrees) = (_rotation, _angularVelocity[2], _circleTurnRate);
        return _accelerationTime[2];
    }

    public Vector3 GetVelocity() => _velocity[2];

    public virtual void Clear()
    {
        Array.Clear(_velocity);
        Array.Clear(_acceleration);
        Array.Clear(_velocityTime);
        Array.Clear(_accelerationTime);
    }

    protected override void OnCreated() => _rigidbody = GetComponent<Body>()!;

    protected override void OnEnabled() => Clear();

    protected override void OnDisabled() => Clear();

    protected void PushVelocity(Vector3 velocity, float dt, double time)
    {
        Push(_velocity, velocity);
        Push(_acceleration, ConstantLinearAcceleration.Acceleration2(_velocity[1], velocity, dt));
        if (!ConstantCircularVelocity.IsCircularMovement(velocity, _velocity[1], dt, out _circleTurnRate, CircularTurnThreshold, SteadySpeed))
        {
            _circleTurnRate = 0;
        }

        _velocityTime[2] = _accelerationTime[2] = time;
    }

    protected void PushAngularVelocity(Vector3 angularVelocity, float dt)
    {
        Push(_angularVelocity, angularVelocity);
        Push(_angularAcceleration, (angularVelocity - _angularVelocity[1]) / dt);
    }

    private static void Push(Vector3[] samples, Vector3 newest) => (samples[0], samples[1], samples[2]) = (samples[1], samples[2], newest);
}
