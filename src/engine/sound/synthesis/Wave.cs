namespace Tovan.Engine.Sound;

/// <summary>Samples made from a recipe, on first need and away from the main thread.</summary>
public sealed class Wave
{
    public const int Rate = 48_000;

    private static readonly Dictionary<string, Wave> s_known = [];

    private readonly WaveRecipe _recipe;
    private readonly WaveSettings _settings;
    private readonly Lock _making = new();

    // Music takes megabytes, so it is forgotten once nobody plays it.
    private readonly WeakReference<float[][]> _made = new(null!);
    private volatile object? _kept;

    private Wave(WaveRecipe recipe, WaveSettings settings)
    {
        _recipe = recipe;
        _settings = settings;
        Seconds = recipe.Seconds(settings);
    }

    public double Seconds { get; }

    /// <summary>Left and right take turns in the samples; mono otherwise.</summary>
    public bool IsStereo => _recipe.IsStereo;

    /// <summary>How many of its samples pass while the mix takes one.</summary>
    public float Pace => _recipe.IsMellow ? 0.5f : 1;

    /// <summary>It is there for good.</summary>
    public bool IsKept => _kept is not null;

    public static Wave Find(WaveSettings settings)
    {
        string key = settings.Key;
        if (!s_known.TryGetValue(key, out Wave? wave))
        {
            s_known[key] = wave = new Wave(WaveRecipe.Find(settings.Text("wave")), settings);
        }

        return wave;
    }

    /// <summary>Each variant is a little different, so that a row of hits does not sound like a machine.</summary>
    public float[][] Make()
    {
        lock (_making)
        {
            if (_made.TryGetTarget(out float[][]? variants))
            {
                return variants;
            }

            variants = [.. Enumerable.Range(0, _recipe.Variants).Select(i => _recipe.Make(_settings, i))];
            variants = _recipe.IsMellow ? Array.ConvertAll(variants, Thin) : variants;
            _made.SetTarget(variants);
            _kept = IsStereo ? null : variants;
            return variants;
        }
    }

    /// <summary>Without every second frame.</summary>
    private float[] Thin(float[] wave)
    {
        int channels = IsStereo ? 2 : 1;
        float[] thin = new float[wave.Length / 2];
        for (int i = 0; i < thin.Length; i++)
        {
            thin[i] = wave[(2 * i) - (i % channels)];
        }

        return thin;
    }
}
