namespace Tovan.Engine.Maths;

/// <summary>The arithmetic of single numbers that every part of the game shares.</summary>
public static class MathEx
{
    public const float DegreesToRadians = MathF.PI / 180;
    public const float RadiansToDegrees = 180 / MathF.PI;

    public static float Clamp01(float value) => value < 0 ? 0 : value > 1 ? 1 : value;

    /// <summary>Never leaves the way from <paramref name="from"/> to <paramref name="to"/>.</summary>
    public static float Lerp(float from, float to, float fraction) => from + (to - from) * Clamp01(fraction);

    public static float LerpUnclamped(float from, float to, float fraction) => from + (to - from) * fraction;

    /// <summary>How far along the way a value lies, 0..1; zero when there is no way.</summary>
    public static float InverseLerp(float from, float to, float value) => from == to ? 0 : Clamp01((value - from) / (to - from));

    /// <summary>Goes at most <paramref name="maxDelta"/> nearer; a negative one goes away from the target.</summary>
    public static float MoveTowards(float from, float to, float maxDelta) =>
        MathF.Abs(to - from) <= maxDelta ? to : from + MathF.Sign(to - from) * maxDelta;

    /// <summary>The remainder in 0..<paramref name="length"/>, for negative values too.</summary>
    public static float Repeat(float value, float length) =>
        Math.Clamp(value - MathF.Floor(value / length) * length, 0, length);

    /// <summary>Runs up to <paramref name="length"/> and back down again.</summary>
    public static float PingPong(float value, float length) => length - MathF.Abs(Repeat(value, length * 2) - length);

    /// <summary>The shortest turn in degrees, above -180 and up to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        float delta = Repeat(to - from, 360);
        return delta > 180 ? delta - 360 : delta;
    }

    /// <summary>Degrees, by the shortest way.</summary>
    public static float LerpAngle(float from, float to, float fraction) => from + DeltaAngle(from, to) * Clamp01(fraction);

    /// <summary>Degrees, by the shortest way.</summary>
    public static float MoveTowardsAngle(float from, float to, float maxDelta)
    {
        float delta = DeltaAngle(from, to);
        return -maxDelta < delta && delta < maxDelta ? to : MoveTowards(from, from + delta, maxDelta);
    }

    /// <summary>A critically damped spring: reaches the target in about <paramref name="smoothSeconds"/> and never swings past it.</summary>
    public static float SmoothDamp(float from, float to, ref float speed, float smoothSeconds, float deltaSeconds, float maxSpeed = float.PositiveInfinity)
    {
        smoothSeconds = MathF.Max(0.0001f, smoothSeconds);
        float stiffness = 2 / smoothSeconds;
        float maxGap = maxSpeed * smoothSeconds;
        float gap = Math.Clamp(from - to, -maxGap, maxGap);
        float decay = SpringDecay(stiffness * deltaSeconds);
        float pull = (speed + stiffness * gap) * deltaSeconds;
        float result = from - gap + (gap + pull) * decay;
        speed = (speed - stiffness * pull) * decay;
        if (to > from == result > to)
        {
            result = to;
            speed = 0;
        }

        return result;
    }

    /// <summary>Equal but for the rounding of single precision.</summary>
    public static bool NearlyEqual(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 1e-37f);

    /// <summary>
    /// Cuts the fraction off and keeps within the range of int. What is no number gives 0, an infinity of either sign the
    /// smallest int. A plain cast would turn +infinity into the largest.
    /// </summary>
    public static int ToInt(double value) => double.IsInfinity(value) ? int.MinValue : (int)value;

    /// <summary>To the nearest, halves to the even neighbour.</summary>
    public static int RoundToInt(double value) => ToInt(Math.Round(value));

    public static int FloorToInt(double value) => ToInt(Math.Floor(value));

    /// <summary>Smooth noise in 0..1 that changes over a distance of about one; 0.5 at whole numbers.</summary>
    public static float PerlinNoise(float x, float y)
    {
        int column = FloorToInt(x);
        int row = FloorToInt(y);
        float dx = x - MathF.Floor(x);
        float dy = y - MathF.Floor(y);
        float low = LerpUnclamped(Slope(column, row, dx, dy), Slope(column + 1, row, dx - 1, dy), Fade(dx));
        float high = LerpUnclamped(Slope(column, row + 1, dx, dy - 1), Slope(column + 1, row + 1, dx - 1, dy - 1), Fade(dx));

        // With slopes of length one the sum stays within +-sqrt(1/2).
        return Clamp01(0.5f + LerpUnclamped(low, high, Fade(dy)) * 0.70710678f);
    }

    /// <summary>About e^-x, cheaper and close enough for a spring over one frame.</summary>
    internal static float SpringDecay(float x) => 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);

    private static float Fade(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    /// <summary>The height at (dx, dy) of the tilted plane that belongs to a grid corner.</summary>
    private static float Slope(int column, int row, float dx, float dy)
    {
        uint hash = unchecked((uint)column * 0x8DA6B343 ^ (uint)row * 0xD8163841);
        hash = (hash ^ hash >> 16) * 0x7FEB352D;
        hash = (hash ^ hash >> 15) * 0x846CA68B;
        const float diagonal = 0.70710678f;
        return (hash >> 29) switch
        {
            0 => dx,
            1 => -dx,
            2 => dy,
            3 => -dy,
            4 => (dx + dy) * diagonal,
            5 => (dx - dy) * diagonal,
            6 => (dy - dx) * diagonal,
            _ => -(dx + dy) * diagonal,
        };
    }
}
