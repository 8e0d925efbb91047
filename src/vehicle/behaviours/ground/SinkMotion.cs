namespace Tovan.Vantorra.Car;

/// <summary>A way from an offset to 0 that ends at rest, in up to three stretches of even acceleration.</summary>
public readonly struct SinkMotion
{
    private readonly Stretch _first;
    private readonly Stretch _second;
    private readonly Stretch _third;

    private SinkMotion(Stretch first, Stretch second = default, Stretch third = default) => (_first, _second, _third) = (first, second, third);

    public float Seconds => _first.Seconds + _second.Seconds + _third.Seconds;

    /// <param name="speed">At the start, m/s.</param>
    /// <param name="seconds">The time to use; a start that is fast enough needs less.</param>
    /// <param name="offset">At the start, metres.</param>
    public static SinkMotion Make(float speed, float seconds, float offset)
    {
        float fast = MathF.Abs(speed);
        float far = MathF.Abs(offset);
        float way = offset < 0 ? 1 : -1;
        if ((fast == 0 && far == 0) || seconds <= 0)
        {
            return default;
        }

        if (speed * offset > 0)
        {
            // Away from the goal: stop, come back, stop.
            float pull = Root(seconds, -((2 * fast * seconds) + (4 * far)), fast);
            Stretch stop = new(fast / pull, way * pull, speed, offset);
            float half = (seconds - stop.Seconds) / 2;
            Stretch back = new(half, way * pull, 0, stop.End);
            return new SinkMotion(stop, back, new Stretch(half, -way * pull, way * pull * half, back.End));
        }

        if (fast > 0 && 2 * far / fast <= seconds)
        {
            return far == 0 ? default : new SinkMotion(new Stretch(2 * far / fast, -way * fast * fast / (2 * far), way * fast, offset));
        }

        float push = Root(seconds, (2 * fast * seconds) - (4 * far), fast);
        Stretch go = new((seconds / 2) - (fast / (2 * push)), way * push, way * fast, offset);
        return new SinkMotion(go, new Stretch(seconds - go.Seconds, -way * push, (way * fast) + (way * push * go.Seconds), go.End));
    }

    /// <summary>Metres from the goal; 0 once it is reached.</summary>
    public float At(float time)
    {
        if (time >= Seconds)
        {
            return 0;
        }

        if (time <= _first.Seconds)
        {
            return _first.At(time);
        }

        time -= _first.Seconds;
        return time <= _second.Seconds ? _second.At(time) : _third.At(time - _second.Seconds);
    }

    /// <summary>The positive a with T²a² + ba − v² = 0.</summary>
    private static float Root(float t, float b, float v) => (MathF.Sqrt((b * b) + (4 * t * t * v * v)) - b) / (2 * t * t);

    private readonly record struct Stretch(float Seconds, float Acceleration, float Speed, float Offset)
    {
        public float End => At(Seconds);

        public float At(float time) => Offset + (Speed * time) + (Acceleration * time * time / 2);
    }
}
