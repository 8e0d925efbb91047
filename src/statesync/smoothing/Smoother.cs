using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.StateSync;

/// <summary>What position and rotation smoothers share: the object they move and the interval at which samples are expected.</summary>
public abstract class Smoother
{
    private static readonly Func<float> s_defaultInterval = static () => 0.1f;

    protected Transform? _transform;
    protected Body? _rigidbody;
    protected Action? _onMoveStop;

    /// <summary>Seconds expected between two samples, asked afresh whenever needed.</summary>
    protected Func<float> _deltaTime = s_defaultInterval;

    /// <summary>Whether <see cref="Update"/> moves the object itself.</summary>
    protected bool _autoApply;

    public virtual void Setup(Transform? transform, Func<float>? time, Action? onMoveStop, bool autoApply)
    {
        _transform = transform;
        _rigidbody = transform ? transform.GetComponent<Body>() : null;
        _deltaTime = time ?? s_defaultInterval;
        _onMoveStop = onMoveStop;
        _autoApply = autoApply;
    }

    public virtual void SetInitialPos(Vector3 pos)
    {
    }

    public virtual void MoveTo(Vector3 target)
    {
    }

    public virtual void MoveTo(Vector3 target, float runTime)
    {
    }

    public virtual void MoveTo(Queue<Vector3> targets, float runTime)
    {
    }

    public virtual void StopMove()
    {
    }

    /// <summary>Seconds since the last call.</summary>
    public virtual void Update(float dt)
    {
    }

    public virtual void Clear()
    {
    }

    public virtual void FastForward()
    {
    }

    public virtual Vector3 GetPosition() => _rigidbody ? _rigidbody.Position : _transform ? _transform.Position : default;

    public virtual void SetPosition(Vector3 pos)
    {
        if (_rigidbody)
        {
            _rigidbody.MovePosition(pos);
        }
        else if (_transform)
        {
            _transform.Position = pos;
        }
    }

    public virtual void Dispose()
    {
        _transform = null;
        _rigidbody = null;
        _onMoveStop = null;
        _deltaTime = s_defaultInterval;
        _autoApply = false;
    }
}
