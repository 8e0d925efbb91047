using System.Numerics;
using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>Moves a remote car between its samples: the old course, projected, fades into the new one.</summary>
public sealed class ProjectiveVelocityBlendingMove : Mover
{
    private Formula xFormula = new();
    private Formula yFormula = new();
    private Formula zFormula = new();

    public override void Setup(Transform? transform, Func<float>? time, Action? onMoveStop, bool autoApply)
    {
        base.Setup(transform, time, onMoveStop, autoApply);
        xFormula = new Formula();
        yFormula = new Formula();
        zFormula = new Formula();
        SetInitialPos(transform ? transform.Position : default);
    }

    public override void SetInitialPos(Vector3 pos)
    {
        xFormula.Setup(pos.X, 0, 0, _deltaTime);
        yFormula.Setup(pos.Y, 0, 0, _deltaTime);
        zFormula.Setup(pos.Z, 0, 0, _deltaTime);
    }

    public override void UpdateNew(double x, double y, double z, double vx, double vy, double vz)
    {
        if (!IsUsable(x, y, z, vx, vy, vz))
        {
            return;
        }

        xFormula.UpdateNew(x, vx);
        yFormula.UpdateNew(y, vy);
        zFormula.UpdateNew(z, vz);
    }

    public override void Update(float dt)
    {
        _calculatedPosition = new Vector3((float)xFormula.Update(dt), (float)yFormula.Update(dt), (float)zFormula.Update(dt));
        _curLogicPosition = new Vector3(xFormula.P1, yFormula.P1, zFormula.P1);
        if (_autoApply)
        {
            SetPosition(_calculatedPosition);
        }
    }

    /// <summary>One axis, in double precision.</summary>
    public sealed class Formula
    {
        private readonly Queue<BufferData> buffer = new();
        private Func<float> t = static () => 0.1f;
        private SegmentClock _clock;
        private double p;
        private double p0_lerped;
        private double p0;
        private double v0;
        private double a0;
        private double p1;
        private double v1;
        private double a1;

        public float P1 => (float)p1;

        public void Setup(double position, double velocity, double acceleration, Func<float> time)
        {
            t = time;
            p = p0 = p1 = p0_lerped = position;

            // The newest sample's motion too: a car placed anew must not set off with its old speed.
            v0 = v1 = velocity;
            a0 = a1 = acceleration;
            buffer.Clear();
            _clock.Hold(t());
        }

        public void UpdateNew(double position, double velocity)
        {
            float interval = t();
            double acceleration = (velocity - v1) / interval;
            if (!_clock.End)
            {
                buffer.Enqueue(new BufferData(position, velocity));
                if (buffer.Count > SegmentClock.LongestQueue)
                {
                    buffer.Dequeue();
                }

                return;
            }

            p0 = p1;
            v0 = v1;
            a0 = a1;
            p0_lerped = p;
            p1 = position;
            v1 = velocity;
            a1 = acceleration;
            _clock.Begin(interval);
        }

        public double Update(float dt)
        {
            if (_clock.End)
            {
                return p;
            }

            float interval = t();
            _clock.Advance(dt, interval, buffer.Count);
            double blend = _clock.Blend;
            double time = _clock.Elapsed;
            double halfSquare = time * time / 2;
            double change = (v1 - v0) / interval;
            double velocity = v0 + ((v1 - v0) * blend);
            double acceleration = a0 + ((a1 - a0) * blend);
            double middle = (p0 + p0_lerped) / 2;
            double oldCourse = middle + (v0 * time) + (change * halfSquare);
            double newCourse = middle + (velocity * time) + (acceleration * halfSquare);
            double d = oldCourse + ((newCourse - oldCourse) * blend);
            double e = p1 + (velocity * time) + (acceleration * halfSquare);
            double f = p1 + (v1 * time) + (a1 * halfSquare);
            double c = e + ((f - e) * blend);
            p = d + ((d - c) * blend);
            if (_clock.End && buffer.TryDequeue(out BufferData next))
            {
                UpdateNew(next.Position, next.Velocity);
            }

            return p;
        }

        private readonly record struct BufferData(double Position, double Velocity);
    }
}
