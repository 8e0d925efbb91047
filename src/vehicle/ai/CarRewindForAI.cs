using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Remembers where a computer driver's car stood well, and carries it back there when it is lost.</summary>
[CallbackOrder(Step = StepOrder.Rewind)]
public sealed class CarRewindForAI : Component
{
    private const int MaxSampleCount = 20;

    /// <summary>Lost again so soon and so near, the car does not get on from there: the next road helps.</summary>
    private const float SameTrapSeconds = 20;

    private const float SameTrapMetres = 40;

    /// <summary>Seconds between two looks.</summary>
    public float CheckInterval = 0.5f;

    /// <summary>Metres, level, from one place to the next.</summary>
    public float TriggerDistance = 5;

    /// <summary>Metres, level, that the place lies away at least.</summary>
    public float SafeRadius = 5;

    /// <summary>Seconds.</summary>
    public float CameraMovingTime = 2;

    /// <summary>Seconds that the car is held there.</summary>
    public float CarStayPutTime = 0.75f;

    private readonly CircularBuffer<State> _sampleStates = new(MaxSampleCount);
    private AICarController _car = null!;
    private State _sampleCarState;
    private MeshCollider? _hull;
    private float _timeElapsed;
    private double _lastRewind = double.MinValue;
    private Vector3 _lastLostAt;

    public bool isRewinding { get; private set; }

    /// <summary>The last good place. A car in the air has none to tell.</summary>
    [Transient]
    public State SampleCarState
    {
        get => _sampleCarState;
        set
        {
            if (_car.VehicleIsGrounded)
            {
                _sampleCarState = value;
                _sampleStates.PushBack(value);
            }
        }
    }

    /// <summary>Somebody else has the car, or has put it somewhere: no way leads back from there, and whoever carries it lets go.</summary>
    public void ClearSampleStatesData()
    {
        while (_sampleStates.Count > 0)
        {
            _sampleStates.PopBack();
        }

        LetGo();
    }

    /// <summary>The newest place far enough away that the condition accepts. Those passed over are forgotten: the next time leads farther back.</summary>
    public bool TryGetClosestSample(Predicate<State>? condition, out Vector3 position, out Quaternion rotation)
    {
        while (_sampleStates.Count > 0)
        {
            State newest = _sampleStates.PeekBack();
            if (condition?.Invoke(newest) != false && Vectors.Flat(newest.Position - _car.Transform.Position).Length() >= SafeRadius)
            {
                (position, rotation) = (newest.Position, newest.Rotation);
                return true;
            }

            _sampleStates.PopBack();
        }

        (position, rotation) = (default, Quaternion.Identity);
        return false;
    }

    /// <summary>Does nothing while it already carries the car.</summary>
    public async GameTask StartRewindToClosestSafePos(Predicate<State>? condition = null)
    {
        if (isRewinding)
        {
            return;
        }

        isRewinding = true;
        _hull = _car.BodyCollider;
        try
        {
            (Vector3 place, Quaternion turn) = FindPlace(condition);
            _car.IsCarried = _car.RB.IsKinematic = true;
            _hull?.IsTrigger = true;
            Vector3 from = _car.Transform.Position;
            Quaternion fromTurn = _car.Transform.Rotation;
            for (float time = 0; time < CameraMovingTime;)
            {
                await GameTask.NextFrame(DestroyToken);
                if (!isRewinding)
                {
                    return;
                }

                time += Clock.DeltaTime;
                float part = MathEx.Clamp01(time / CameraMovingTime);
                part = part * part * (3 - (2 * part));
                _car.Transform.SetPose(Vector3.Lerp(from, place, part), Rotations.Slerp(fromTurn, turn, part));
            }

            await GameTask.Delay(CarStayPutTime, DestroyToken);
        }
        finally
        {
            if (isRewinding && _car)
            {
                _car.RB.IsKinematic = false;
            }

            LetGo();
        }
    }

    protected override void OnCreated() => _car = GetComponent<AICarController>()!;

    protected override void OnPhysicsStep()
    {
        _timeElapsed += Clock.FixedStep;
        if (!_car.IsLocalControl || isRewinding || _timeElapsed <= CheckInterval)
        {
            return;
        }

        _timeElapsed = 0;
        Transform car = _car.Transform;

        // A car on its side touches the ground as well, but nobody wants to start from there.
        const float Upright = 0.8f;
        if (car.Up.Y > Upright && (_sampleStates.Count == 0 || Vectors.Flat(car.Position - _sampleCarState.Position).Length() > TriggerDistance))
        {
            SampleCarState = new State(car.Position, car.Rotation);
        }
    }

    private void LetGo()
    {
        if (isRewinding && _car)
        {
            _car.IsCarried = false;
            _hull.OrNone()?.IsTrigger = false;
        }

        isRewinding = false;
    }

    private (Vector3 Position, Quaternion Rotation) FindPlace(Predicate<State>? condition)
    {
        Vector3 lost = _car.Transform.Position;
        bool isSameTrap = Clock.Time - _lastRewind < SameTrapSeconds && Vector3.Distance(lost, _lastLostAt) < SameTrapMetres;
        (_lastRewind, _lastLostAt) = (Clock.Time, lost);
        if (isSameTrap && RoadPlace.TryFind(lost, default, out Vector3 position, out Quaternion rotation) && condition?.Invoke(new State(position, rotation)) != false)
        {
            return (position, rotation);
        }

        if (TryGetClosestSample(condition, out position, out rotation))
        {
            return (position, rotation);
        }

        // He has hardly driven yet: on his wheels again where he is, he goes on.
        if (!isSameTrap && CarUtil.PlaceCarToGround((ICar)_car, lost, out position, out rotation))
        {
            return (position, rotation);
        }

        Vector3 start = CarRewind.FindStart(lost);
        return CarUtil.PlaceCarToGround((ICar)_car, start, out position, out rotation) ? (position, rotation) : (start, Quaternion.Identity);
    }

    /// <summary>Where the car stood.</summary>
    public readonly record struct State(Vector3 Position, Quaternion Rotation);
}
