namespace Tovan.Core.Utils;

/// <summary>A small generator whose draws follow from the seed alone: the server's seeds give every client the same picks.</summary>
public sealed class FSeed(long seed)
{
    private const long Factor = 9301;
    private const long Offset = 49297;
    private const long Modulus = 233281;

    private long _seed = seed;
    private long _rand = seed;
    private int _randTimes;

    public void Reset(long seed)
    {
        _seed = seed;
        _rand = seed;
        _randTimes = 0;
    }

    /// <summary>One step from any value; counts as a draw, but leaves the generator's own value.</summary>
    public long GetNext(long seed)
    {
        _randTimes++;
        return Step(seed);
    }

    public int GetRandTimes() => _randTimes;

    public long FRand()
    {
        _rand = Step(_rand);
        _randTimes++;
        return _rand;
    }

    /// <summary>Takes two draws; their ratio chooses the place between the bounds.</summary>
    public int FRandBetween(int min, int max)
    {
        long first = Step(_rand);
        long second = Step(first);
        _rand = second;
        _randTimes += 2;
        long a = first == 0 ? 1 : first;
        long b = second == 0 ? 1 : second;
        double ratio = (double)Math.Min(a, b) / Math.Max(a, b);
        double value = (ratio * unchecked(max - min)) + min;
        return Engine.Maths.MathEx.ToInt(value);
    }

    /// <summary>Catches up with a generator elsewhere that has drawn so many times.</summary>
    public void ResetSeedAndRandTimes(long seed, int randTimes)
    {
        if (seed != _seed || randTimes < _randTimes)
        {
            Reset(seed);
            return;
        }

        while (_randTimes < randTimes)
        {
            FRand();
        }
    }

    private static long Step(long value) => unchecked((value * Factor) + Offset) % Modulus;
}
