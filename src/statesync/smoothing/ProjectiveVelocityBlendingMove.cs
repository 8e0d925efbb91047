using System.Numerics;
using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>Moves a remote car from sample to sample on a way that begins with the speed it has and arrives with that of the sample. A late sample finds it driving straight on.</summary>
public sealed class ProjectiveVelocityBlendingMove : Mover
{
    /// <summary>Metres off its course from which on a car has been put somewhere else: sweeping over the land it would hit whoever stands there.</summary>
    private const float Jump = 25;

    private Formula xFormula = new();
    private Formula yFormula = new();
    private Formula zFormula = new();

    private Vector3 Target => new(xFormula.P1, yFormula.P1, zFormula.P1);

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
        xFormula.Setup(pos.X, 0, _deltaTime);
        yFormula.Setup(pos.Y, 0, _deltaTime);
        zFormula.Setup(pos.Z, 0, _deltaTime);
    }

    public override void UpdateNew(double x, double y, double z, double vx, double vy, double vz)
    {
        if (!IsUsable(x, y, z, vx, vy, vz))
        {
            return;
        }

        Vector3 sample = new((float)x, (float)y, (float)z);
        Vector3 speed = new((float)vx, (float)vy, (float)vz);
        if (Vector3.Distance(sample, Target) > Jump + (speed.Length() * 2 * _deltaTime()))
        {
            SetInitialPos(sample);
        }

        xFormula.UpdateNew(x, vx);
        yFormula.UpdateNew(y, vy);
        zFormula.UpdateNew(z, vz);
    }

    public override void Update(float dt)
    {
        _calculatedPosition = new Vector3((float)xFormula.Update(dt), (float)yFormula.Update(dt), (float)zFormula.Update(dt));
        _curLogicPosition = Target;
        if (_autoApply)
        {
            SetPosition(_calculatedPosition);
        }
    }

    /// <summary>One axis, in double precision.</summary>
    public sealed class Formula
    {
        /// <summary>Seconds.</summary>
        private const double RollOut = 0.4;

        private readonly Queue<(double Position, double Velocity)> buffer = new();
        private Func<float> t = static () => 0.1f;
        private SegmentClock _clock;
        private double p;
        private double v;
        private double p0;
        private double v0;
        private double p1;
        private double v1;

        /// <summary>The newest sample, whether reached or not.</summary>
        public float P1 { get; private set; }

        public void Setup(double position, double velocity, Func<float> time)
        {
            t = time;
            p = p0 = p1 = position;
            P1 = (float)position;

            // A car placed anew must not set off with its old speed.
            v = v0 = v1 = velocity;
            buffer.Clear();
            _clock.Hold();
        }

        public void UpdateNew(double position, double velocity)
        {
            P1 = (float)position;
            if (_clock.End)
            {
                float ahead = _clock.Begin(t());
                (p0, v0, p1, v1) = (p, v, position + (velocity * ahead), velocity);
                return;
            }

            buffer.Enqueue((position, velocity));
            if (buffer.Count > SegmentClock.LongestQueue)
            {
                buffer.Dequeue();
            }
        }

        public double Update(float dt)
        {
            float interval = t();
            while (_clock.Advance(dt, buffer.Count) && buffer.TryDequeue(out (double Position, double Velocity) next))
            {
                float ahead = _clock.Continue(interval);
                (p0, v0, p1, v1) = (p1, v1, next.Position + (next.Velocity * ahead), next.Velocity);
                dt = 0;
            }

            if (!_clock.End)
            {
                Curve(_clock.Elapsed / _clock.Length, _clock.Length);
            }
            else
            {
                // Without news it drives on for a moment, then rolls out.
                float guess = _clock.Elapsed - _clock.Length;
                double left = Math.Exp(-Math.Max(0, guess - SegmentClock.LongestGuess) / RollOut);
                v = v1 * left;
                p = p1 + (v1 * (Math.Clamp(guess, 0, SegmentClock.LongestGuess) + (RollOut * (1 - left))));
            }

            return p;
        }

        /// <summary>A cubic through both samples, with the speeds that they have there.</summary>
        private void Curve(double part, double interval)
        {
            double way = p1 - p0;
            double start = v0 * interval;
            double end = v1 * interval;
            double cubic = start + end - (2 * way);
            double square = (3 * way) - (2 * start) - end;
            p = p0 + (part * (start + (part * (square + (part * cubic)))));
            v = (start + (part * ((2 * square) + (3 * part * cubic)))) / interval;
        }
    }
}
