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

    public void SetInitialRotation(Quaternion rotation) => _formula.Setup(rotation, default, default, _deltaTime);

    public override void UpdateNew(Quaternion rotation, Vector3 angularVelocity)
    {
        if (IsUsable(rotation, angularVelocity))
        {
            _formula.UpdateNew(rotation, angularVelocity);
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

    /// <summary>The blend of the old and the new turn.</summary>
    public sealed class Formula
    {
        private readonly Queue<(Quaternion Rotation, Vector3 Velocity)> buffer = new();
        private Func<float> t = static () => 0.1f;
        private SegmentClock _clock;
        private Quaternion p = Quaternion.Identity;
        private Quaternion p0 = Quaternion.Identity;
        private Quaternion p1 = Quaternion.Identity;
        private Vector3 v0;
        private Vector3 a0;
        private Vector3 v1;
        private Vector3 a1;

        /// <summary>A fraction of a rotation.</summary>
        public static Quaternion Mul(Quaternion rotation, float fraction) => Rotations.Slerp(Quaternion.Identity, rotation, fraction);

        /// <summary>The rotation that leads from one to the other.</summary>
        public static Quaternion Delta(Quaternion from, Quaternion to) => Quaternion.Inverse(from) * to;

        public void Setup(Quaternion rotation, Vector3 angularVelocity, Vector3 angularAcceleration, Func<float> time)
        {
            t = time;
            p = p0 = p1 = rotation;

            // The newest sample's motion too: a car placed anew must not set off with its old spin.
            v0 = v1 = angularVelocity;
            a0 = a1 = angularAcceleration;
            buffer.Clear();
            _clock.Hold(t());
        }

        public void UpdateNew(Quaternion rotation, Vector3 angularVelocity)
        {
            float interval = t();
            Vector3 acceleration = (angularVelocity - v1) / interval;
            if (!_clock.End)
            {
                buffer.Enqueue((rotation, angularVelocity));
                if (buffer.Count > SegmentClock.LongestQueue)
                {
                    buffer.Dequeue();
                }

                return;
            }

            a0 = a1;
            v0 = v1;
            p0 = p;
            p1 = rotation;
            v1 = angularVelocity;
            a1 = acceleration;
            _clock.Begin(interval);
        }

        public Quaternion Update(float dt)
        {
            if (_clock.End)
            {
                return p;
            }

            float interval = t();
            _clock.Advance(dt, interval, buffer.Count);
            float blend = _clock.Blend;
            float time = _clock.Elapsed;
            float halfSquare = time * time / 2;
            Vector3 velocity = v0 + ((v1 - v0) * blend);
            Vector3 acceleration = a0 + ((a1 - a0) * blend);
            Quaternion blended = Turn((velocity * time) + (acceleration * halfSquare));
            Quaternion a = Turn((v0 * time) + ((v1 - v0) / interval * halfSquare)) * p0;
            Quaternion b = blended * p0;
            Quaternion c = blended * p1;
            Quaternion d = Turn((v1 * time) + (a1 * halfSquare)) * p1;
            Quaternion first = Rotations.Slerp(a, b, blend);
            Quaternion second = Rotations.Slerp(b, c, blend);
            Quaternion third = Rotations.Slerp(c, d, blend);

            // Half of half, then a third: each of the three weighs the same.
            p = Rotations.Slerp(Rotations.Slerp(first, second, 0.5f), third, 1f / 3f);
            if (_clock.End && buffer.TryDequeue(out (Quaternion Rotation, Vector3 Velocity) next))
            {
                UpdateNew(next.Rotation, next.Velocity);
            }

            return p;
        }

        private static Quaternion Turn(Vector3 radians) => Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }
}
