/*
 * Turns an object through a queue of target rotations. RotateTo works out a duration from the
 * speed and passes it to RotateByTime, which queues the turn if another is running and otherwise
 * tries to begin it. Update blends from origin to target and, when a turn is over, takes the next
 * one from the queue. The listener is called when the queue has run dry, not after each turn.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.StateSync;

/// <summary>Turns an object to given rotations, one after the other, at a given speed.</summary>
public sealed class SmoothRotation
{
    private readonly Queue<RotateData> _buffers = new();
    private Transform? _transform;
    private float _rotationSpeed = 360;
    private float _rotationTime;
    private float _curRotationTime;
    private Quaternion _originRotation = Quaternion.Identity;
    private Quaternion _targetRotation = Quaternion.Identity;
    private Action? _onRotateStop;
    private float _rotationLimit;
    /// <summary>
    /// True while a turn is running; it decides whether a new request is queued or begun.
    /// </summary>
    private bool _start;

    /// <summary>Speed in degrees per second; turns of at most the limit, in degrees, are left out.</summary>
    public void Setup(Transform? transform, float speed, float rotationLimit, Action? onRotateStop)
    {
        // Turns left from an earlier use are dropped without a call to the listener.
        _buffers.Clear();
        _transform = transform;
        _rotationSpeed = speed;
        _rotationLimit = rotationLimit;
        _onRotateStop = onRotateStop;
        _start = false;
        if (transform)
        {
            _originRotation = transform.Rotation;
        }
    }

    /// <summary>
    /// The angle to the target gives the time: 90 degrees at a speed of 360 take 0.25 seconds.
    /// </summary>
    public void RotateTo(Quaternion target, float rotationLimit = 0) =>
        RotateByTime(target, Angle(GetRotation(), target) / _rotationSpeed, rotationLimit);

    public void RotateByTime(Quaternion target, float time, float rotationLimit = 0)
    {
        if (_start)
        {
            _buffers.Enqueue(new RotateData(target, time, rotationLimit));
            return;
        }

        // A loop, for a long queue of turns that are all left out.
        RotateData request = new(target, time, rotationLimit);
        // False means that the request needs no running turn, being left out or done at once, so
        // the next in the queue gets its try.
        while (!TryBegin(request))
        {
            if (!_buffers.TryDequeue(out request))
            {
                // Reached also when no turn was begun at all, so a caller that waits for the end
                // still hears of it.
                _onRotateStop?.Invoke();
                return;
            }
        }
    }

    public void Update(float dt)
    {
        if (!_start)
        {
            return;
        }

        _curRotationTime += dt;
        float fraction = _curRotationTime / _rotationTime;
        if (_curRotationTime >= _rotationTime)
        {
            // Cleared before the next request is handed to RotateByTime, which would otherwise put
            // it back into the queue.
            _start = false;
            _curRotationTime -= _rotationTime;
            fraction = 1;
        }

        // The final rotation is set before the next turn begins, because TryBegin takes its origin
        // from the object.
        SetRotation(Rotations.Slerp(_originRotation, _targetRotation, fraction));
        if (_start)
        {
            return;
        }

        if (_buffers.TryDequeue(out RotateData next))
        {
            RotateByTime(next.Rot, next.Time, next.RotLimit);
        }
        else
        {
            _onRotateStop?.Invoke();
        }
    }

    /// <summary>Ends the turn; what is queued stays.</summary>
    public void Clear()
    {
        // Only the stored ends of the turn are reset; the object keeps the rotation it has.
        _originRotation = Quaternion.Identity;
        _targetRotation = Quaternion.Identity;
        _start = false;
        _rotationTime = 0;
        _onRotateStop?.Invoke();
    }

    public Quaternion GetRotation() => _transform ? _transform.Rotation : Quaternion.Identity;

    public void SetRotation(Quaternion rotation)
    {
        if (_transform)
        {
            _transform.Rotation = rotation;
        }
    }

    private static float Angle(Quaternion a, Quaternion b)
    {
        // A quaternion and its negative are the same rotation, hence the absolute value. The cap
        // at 1 keeps a rounding error from making Acos return NaN.
        float dot = Math.Min(Math.Abs(Quaternion.Dot(a, b)), 1);
        // A dot of 0.7071 gives 2 * 45 = 90 degrees. Angles below about 0.16 degrees count as 0.
        return dot > 0.999999f ? 0 : 2 * MathF.Acos(dot) * 57.29578f;
    }

    private bool TryBegin(RotateData request)
    {
        if (request.RotLimit > 0)
        {
            // A limit above 0 replaces the stored one for later turns too; 0 keeps the one already
            // set.
            _rotationLimit = request.RotLimit;
        }

        _originRotation = GetRotation();
        _targetRotation = request.Rot;
        if (_rotationLimit > 0 && Angle(_originRotation, _targetRotation) <= _rotationLimit)
        {
            return false;
        }

        if (request.Time <= 0)
        {
            // A turn without duration is applied at once, which also keeps Update from dividing by
            // 0.
            SetRotation(_targetRotation);
            return false;
        }

        _curRotationTime = 0;
        _rotationTime = request.Time;
        _start = true;
        return true;
    }

    private readonly record struct RotateData(Quaternion Rot, float Time, float RotLimit);
}
