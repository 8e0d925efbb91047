using System.Numerics;

namespace Tovan.Engine.Maths;

/// <summary>Chance that can be repeated: the same seed gives the same row of values.</summary>
public sealed class RandomSource
{
    [ThreadStatic]
    private static Random? s_repeated;

    /// <summary>None in the shared one.</summary>
    private readonly Random? _own;

    public RandomSource(int seed) => _own = new Random(seed);

    private RandomSource()
    {
    }

    /// <summary>For whoever needs no repeatable values; any thread may use it.</summary>
    public static RandomSource Shared { get; } = new();

    /// <summary>0..1, without the 1.</summary>
    public float Value => Random.NextSingle();

    private Random Random => _own ?? s_repeated ?? System.Random.Shared;

    /// <summary>For tests: what this thread draws from the shared source from now on is the same each time.</summary>
    public static void Repeat(int seed) => s_repeated = new Random(seed);

    public float Range(float from, float to) => from + (to - from) * Value;

    /// <summary>Without <paramref name="to"/>, unless there is nothing between.</summary>
    public int Range(int from, int to) => from == to ? from : from < to ? Random.Next(from, to) : Random.Next(to + 1, from + 1);

    /// <summary>Evenly spread over the disc of radius one.</summary>
    public Vector2 InUnitCircle()
    {
        float distance = MathF.Sqrt(Value);
        (float sine, float cosine) = MathF.SinCos(Value * MathF.Tau);
        return new Vector2(cosine, sine) * distance;
    }

    /// <summary>Evenly spread over the ball of radius one.</summary>
    public Vector3 InUnitSphere() => OnUnitSphere() * MathF.Cbrt(Value);

    /// <summary>Evenly spread over the ball's surface.</summary>
    public Vector3 OnUnitSphere()
    {
        float height = Range(-1f, 1f);
        (float sine, float cosine) = MathF.SinCos(Value * MathF.Tau);
        float radius = MathF.Sqrt(1 - height * height);
        return new Vector3(cosine * radius, height, sine * radius);
    }
}
