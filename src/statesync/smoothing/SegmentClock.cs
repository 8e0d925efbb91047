namespace Tovan.StateSync;

/// <summary>The timing of a way from one sample to the next: it runs a little faster while samples pile up, and what a frame overshoots counts for the next way.</summary>
internal struct SegmentClock
{
    /// <summary>Samples waiting beyond this many push out the oldest.</summary>
    public const int LongestQueue = 10;

    /// <summary>Seconds since the way began; more than the interval when no sample has come since.</summary>
    public float Elapsed { get; private set; }

    /// <summary>No way is under way: the next sample begins one at once.</summary>
    public bool End { get; private set; }

    public void Hold() => (End, Elapsed) = (true, 0);

    public void Begin() => (End, Elapsed) = (false, 0);

    /// <summary>Whether the sample has been reached.</summary>
    public bool Advance(float dt, float interval, int queued)
    {
        Elapsed += (1 + (0.1f * Math.Clamp(queued - 1, 0, 3))) * dt;
        return End |= Elapsed >= interval;
    }

    /// <summary>A sample is waiting: goes on to it without a stop.</summary>
    public void Continue(float interval)
    {
        Elapsed = Math.Min(Elapsed - interval, interval);
        End = Elapsed >= interval;
    }
}
