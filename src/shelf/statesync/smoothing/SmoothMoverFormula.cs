/*
 * Plays samples of position and velocity as segments of t() seconds, with the speed changing
 * evenly from v0 to v1. UpdateNew queues a sample while a segment runs and otherwise begins the
 * next one; Update advances the time and, at the end of a segment, takes a queued sample.
 */
namespace Tovan.StateSync;

/// <summary>One axis of <see cref="SmoothMover"/>.</summary>
public sealed class SmoothMoverFormula
{
    private readonly Queue<(double Position, double Velocity)> buffer = new();
    private Func<float> t = static () => 0.1f;
    private float curT;
    private bool end;
    private double p0;
    private double v0;
    private double p1;
    private double v1;

    public float P1 => (float)p1;

    public void Setup(double position, double velocity, Func<float> time)
    {
        t = time;
        p0 = p1 = position;
        v0 = velocity;
    }

    public void UpdateNew(double position, double velocity)
    {
        if (!end)
        {
            if (buffer.Count > SegmentClock.LongestQueue)
            {
                buffer.Dequeue();
            }

            buffer.Enqueue((position, velocity));
            return;
        }

        p0 = p1;
        v0 = v1;
        p1 = position;
        v1 = velocity;
        // Keeps the time that ran past the end, so that playback does not fall behind: 0.13 with
        // an interval of 0.1 leaves 0.03.
        curT -= t();
        end = false;
    }

    public double Update(float dt)
    {
        if (end)
        {
            return p1;
        }

        float interval = t();
        curT += dt;
        // Capped, so that a long frame does not run on past the segment's end.
        double time = Math.Min(curT, interval);
        end = curT >= interval;
        // Distance under constant acceleration: from 0 with speeds 2 and 4 over 1 second, the end
        // is 0 + 2 + 2 / 2 = 3.
        double result = p0 + (v0 * time) + ((v1 - v0) / interval * time * time / 2);
        if (end && buffer.TryDequeue(out (double Position, double Velocity) next))
        {
            UpdateNew(next.Position, next.Velocity);
        }

        return result;
    }
}
