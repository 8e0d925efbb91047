namespace Tovan.StateSync;

/// <summary>The timing of a blend from one sample to the next: it runs a little faster while samples pile up, and carries its overshoot over.</summary>
internal struct SegmentClock
{
    /// <summary>Samples waiting beyond this many push out the oldest.</summary>
    public const int LongestQueue = 10;

    /// <summary>Seconds since the segment should have begun: what the last one ran over its interval counts for this one.</summary>
    private float _accumulated;

    private float _sinceSegment;
    private float _blendLength;

    /// <summary>No segment runs: the output holds.</summary>
    public bool End { get; private set; }

    /// <summary>Seconds into the segment, at most its blend length.</summary>
    public float Elapsed { get; private set; }

    /// <summary>0 to 1 over the blend length.</summary>
    public float Blend { get; private set; }

    public void Hold(float interval)
    {
        _accumulated = interval;
        End = true;
    }

    public void Begin(float interval)
    {
        _blendLength = Math.Max(interval / _accumulated, 0.001f);
        _sinceSegment = 0;
        _accumulated -= interval;
        End = false;
    }

    public void Advance(float dt, float interval, int queued)
    {
        int ahead = Math.Min(Math.Max(queued - 1, 0), 3);
        float step = (1 + (0.1f * ahead)) * dt;
        _accumulated += step;
        _sinceSegment += step;
        Blend = Math.Clamp(_sinceSegment / _blendLength, 0, 1);
        Elapsed = Math.Min(_sinceSegment, _blendLength);
        if (_accumulated >= interval)
        {
            End = true;
        }
    }
}
