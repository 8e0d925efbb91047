using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.StateSync;

/// <summary>Turns a remote car between its samples, in step with <see cref="ProjectiveVelocityBlendingMove"/>.</summary>
public sealed class ProjectiveVelocityBlendingRotate : Rotator
{
    private Formula _formula = new();

    public override void Setup(Transform? transform, Func<float>? time, Action? onMoveStop, bool autoApply)
    {
        base.Setup(transform, time, onMoveStop, autoApply);
        _formula = new Formula();
        SetInitialRotation(transform ? transform.Rotation : Quaternion.Identity);
    }

    public void SetInitialRotation(Quaternion rotation) => _formula.Setup(rotation, _deltaTime);

    public override void UpdateNew(Quaternion rotation, Vector3 angularVelocity)
    {
        if (IsUsable(rotation, angularVelocity))
        {
            _formula.UpdateNew(rotation);
        }
    }

    public override void Update(float dt)
    {
        _calculatedRotation = _formula.Update(dt);
        if (_autoApply)
        {
            SetRotation(_calculatedRotation);
        }
    }

    /// <summary>From the turn that is shown to that of the sample, in one interval.</summary>
    public sealed class Formula
    {
        private readonly Queue<Quaternion> buffer = new();
        private Func<float> t = static () => 0.1f;
        private SegmentClock _clock;
        private Quaternion p = Quaternion.Identity;
        private Quaternion p0 = Quaternion.Identity;
        private Quaternion p1 = Quaternion.Identity;

        public void Setup(Quaternion rotation, Func<float> time)
        {
            t = time;
            p = p0 = p1 = rotation;
            buffer.Clear();
            _clock.Hold();
        }

        public void UpdateNew(Quaternion rotation)
        {
            if (_clock.End)
            {
                (p0, p1) = (p, rotation);
                _clock.Begin(t());
                return;
            }

            buffer.Enqueue(rotation);
            if (buffer.Count > SegmentClock.LongestQueue)
            {
                buffer.Dequeue();
            }
        }

        public Quaternion Update(float dt)
        {
            float interval = t();
            while (_clock.Advance(dt, buffer.Count) && buffer.TryDequeue(out Quaternion next))
            {
                (p0, p1) = (p1, next);
                _clock.Continue(interval);
                dt = 0;
            }

            p = Rotations.Slerp(p0, p1, _clock.Length > 0 ? Math.Min(_clock.Elapsed / _clock.Length, 1) : 1);
            return p;
        }
    }
}
