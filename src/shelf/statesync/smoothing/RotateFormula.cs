/*
 * Blends from one rotation sample to the next, each segment lasting time() seconds. UpdateNew
 * queues a sample while a segment runs and otherwise starts a segment with it; Update advances the
 * clock and takes the next sample from the queue at a segment's end.
 */
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.StateSync;

/// <summary>The timing and blend of <see cref="SmoothRotation2"/>.</summary>
public sealed class RotateFormula(Func<float> time, Quaternion initial)
{
    private readonly Queue<Quaternion> buffer = new();
    private Quaternion p0 = initial;
    private Quaternion p1 = initial;
    private float curT;
    private bool end;

    public void UpdateNew(Quaternion rotation)
    {
        if (!end)
        {
            // Dropping the oldest sample bounds the delay when samples come faster than they are
            // played.
            if (buffer.Count > SegmentClock.LongestQueue)
            {
                buffer.Dequeue();
            }

            buffer.Enqueue(rotation);
            return;
        }

        p0 = p1;
        p1 = rotation;
        // Time beyond the segment's end is carried over: 0.12 with an interval of 0.1 leaves 0.02.
        curT -= time();
        end = false;
    }

    public Quaternion Update(float dt)
    {
        if (end)
        {
            return p1;
        }

        float interval = time();
        curT += dt;
        end = curT >= interval;
        Quaternion result = Rotations.Slerp(p0, p1, curT / interval);
        if (end && buffer.TryDequeue(out Quaternion next))
        {
            // Here end is true, so this starts a segment and does not queue the sample again.
            UpdateNew(next);
        }

        return result;
    }
}
