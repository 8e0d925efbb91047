using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>Drives a car as it was driven before: the recorded hands steer, and the body is held on the recorded line.</summary>
[CallbackOrder(Step = StepOrder.Rewind)]
public sealed class InputPlayback : Component, ICarControl
{
    /// <summary>Degrees off the recorded heading from which the car is turned back.</summary>
    private const float LargestYaw = 30;

    public InputRecord? data;
    public CarController car = null!;

    private ICarControl? _originControl;
    private SampleCarInput _now;
    private int _next;
    private bool _isAtTheWheel;

    [Transient]
    public bool IsPlaying { get; private set; }

    public float Acceleration => _now.Acceleration;

    public float BrakeReverse => _now.BrakeReverse;

    public float Vertical => _now.Vertical;

    public float Horizontal => _now.Horizontal;

    public float InputVertical => _now.InputVertical;

    public float InputHorizontal => _now.InputHorizontal;

    public float Pitch => _now.Pitch;

    public bool HandBrake => _now.HandBrake;

    public bool Boost => _now.Boost;

    /// <summary>From the beginning. Nothing happens while it plays.</summary>
    public void Play()
    {
        if (IsPlaying || !data)
        {
            return;
        }

        if (!_isAtTheWheel)
        {
            _originControl = car.CarControl;
            _isAtTheWheel = true;
        }

        car.CarControl = this;
        _next = 0;
        IsPlaying = true;
        Body body = car.RB;
        body.IsKinematic = false;
        body.SetPose(data.startPosition, data.startRotation);
        body.Velocity = data.startVelocity;
        body.AngularVelocity = data.startAngularVelocity;
    }

    /// <summary>Freezes the car where it is.</summary>
    public void Pause()
    {
        IsPlaying = false;
        SampleCarInput last = _now;
        _now = new SampleCarInput { position = last.position, rotation = last.rotation, velocity = last.velocity, angularVelocity = last.angularVelocity };
        car.RB.Velocity = car.RB.AngularVelocity = Vector3.Zero;
        car.RB.IsKinematic = true;
    }

    /// <summary>Goes on where it was paused. Before anything was played there is nothing to go on with.</summary>
    public void Resume()
    {
        if (_next == 0)
        {
            return;
        }

        IsPlaying = true;
        car.RB.IsKinematic = false;
        car.RB.SetPose(_now.position, _now.rotation);
        car.RB.Velocity = _now.velocity;
        car.RB.AngularVelocity = _now.angularVelocity;
    }

    /// <summary>Gives the car back to who drove it before.</summary>
    public void Stop()
    {
        IsPlaying = false;
        if (_isAtTheWheel)
        {
            _isAtTheWheel = false;
            car.CarControl = _originControl;
            car.RB.IsKinematic = false;
        }
    }

    public void SetCarPosByStartFrame()
    {
        if (data)
        {
            car.RB.SetPose(data.startPosition, data.startRotation);
        }
    }

    protected override void OnPhysicsStep()
    {
        if (!IsPlaying)
        {
            return;
        }

        if (_next >= data!.records.Count)
        {
            Stop();
            return;
        }

        _now = data.records[_next++];
        Body body = car.RB;
        body.MovePosition(_now.position);
        if (MathF.Abs(YawBetween(body.Rotation, _now.rotation)) > LargestYaw)
        {
            body.MoveRotation(_now.rotation);
        }

        body.Velocity = _now.velocity;
        body.AngularVelocity = _now.angularVelocity;
    }

    /// <summary>Degrees, the short way round.</summary>
    private static float YawBetween(Quaternion a, Quaternion b)
    {
        Vector3 from = Vector3.Transform(Vector3.UnitZ, a);
        Vector3 to = Vector3.Transform(Vector3.UnitZ, b);
        return MathF.Atan2((from.Z * to.X) - (from.X * to.Z), (from.X * to.X) + (from.Z * to.Z)) * 180 / MathF.PI;
    }
}
