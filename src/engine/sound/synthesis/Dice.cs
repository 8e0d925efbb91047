namespace Tovan.Engine.Sound;

/// <summary>Quick random numbers that come out the same for the same seed, so that every render does.</summary>
public struct Dice
{
    private uint _state;

    public Dice(int seed)
    {
        _state = (uint)(seed * 2654435761u) | 1;
        for (int i = 0; i < 5; i++)
        {
            Next();
        }
    }

    /// <summary>0 to 1.</summary>
    public float Share() => (Next() >> 8) * (1f / 16777216f);

    /// <summary>-1 to 1.</summary>
    public float Noise() => (Share() * 2) - 1;

    /// <summary>About a bell curve with a spread of 1.</summary>
    public float Bell() => (Share() + Share() + Share() + Share() - 2) * 1.732f;

    public float Between(float low, float high) => low + ((high - low) * Share());

    private uint Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        return _state;
    }
}
