namespace Tovan.StateSync;

/// <summary>
/// The timing of a way from one sample to the next. It leads so that samples come about when they are needed: each one that
/// is late or early moves it a little, and a car whose sample is late drives on meanwhile instead of falling back.
/// </summary>
internal struct SegmentClock
{
    /// <summary>Samples waiting beyond this many push out the oldest.</summary>
    public const int LongestQueue = 10;

    /// <summary>Seconds that a car drives on without news.</summary>
    public const float LongestGuess = 0.3f;

    /// <summary>Share of a sample's lateness by which the timing gives way.</summary>
    private const float Give = 0.05f;

    /// <summary>Share of the interval. On a shorter way, small errors would become jerks.</summary>
    private const float ShortestWay = 0.75f;

    private bool _isHeld;
    private float _ahead;
    private float _waited;

    /// <summary>Seconds since the way began; more than its length when no sample has come since.</summary>
    public float Elapsed { get; private set; }

    /// <summary>Seconds that the way takes.</summary>
    public float Length { get; private set; }

    /// <summary>No way is under way: the next sample begins one at once.</summary>
    public bool End { get; private set; }

    public void Hold() => (_isHeld, End, Elapsed, Length, _ahead, _waited) = (true, true, 0, 0, 0, 0);

    /// <summary>A sample has come that was awaited.</summary>
    /// <returns>Seconds beyond the sample at which the way ends: the sample itself may be too near, or passed already.</returns>
    public float Begin(float interval)
    {
        float late = Elapsed - Length + _ahead;
        float left = _isHeld || late > LongestGuess ? interval : interval - ((1 - Give) * late);
        (_isHeld, Elapsed) = (false, 0);
        return Plan(left, interval);
    }

    /// <summary>Whether the sample has been reached.</summary>
    public bool Advance(float dt, int queued)
    {
        Elapsed += (1 + (0.1f * Math.Clamp(queued - 1, 0, 3))) * dt;
        _waited += queued > 0 ? dt : 0;
        return End |= Elapsed >= Length;
    }

    /// <summary>A sample is waiting: goes on to it without a stop.</summary>
    /// <returns>As with <see cref="Begin"/>.</returns>
    public float Continue(float interval)
    {
        float left = interval - _ahead - (Give * Math.Min(_waited, interval));
        Elapsed = Math.Min(Elapsed - Length, interval);
        return Plan(left, interval);
    }

    private float Plan(float left, float interval)
    {
        _ahead = Math.Max(0, (ShortestWay * interval) - left);
        _waited = 0;
        Length = left + _ahead;
        End = Elapsed >= Length;
        return _ahead;
    }
}
