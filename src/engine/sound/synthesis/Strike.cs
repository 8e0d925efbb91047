namespace Tovan.Engine.Sound;

/// <summary>A single sound that is put together from thuds, rings, bursts of noise and tones.</summary>
public sealed class Strike(double seconds, int seed)
{
    private readonly float[] _wave = new float[(int)(seconds * Wave.Rate)];

    /// <summary>Public so that recipes draw from the same row of numbers.</summary>
    public Dice Dice = new(seed);

    /// <summary>A low body that falls in pitch.</summary>
    public Strike Thud(double at, double fromHz, double toHz, double glide, double decay, float level)
    {
        double phase = 0;
        for (int i = Start(at), n = 0; i < _wave.Length; i++, n++)
        {
            double t = (double)n / Wave.Rate;
            double envelope = Math.Exp(-t / decay);
            if (envelope < 1e-4)
            {
                break;
            }

            phase += 2 * Math.PI * (toHz + ((fromHz - toHz) * Math.Exp(-t / glide))) / Wave.Rate;
            _wave[i] += (float)(level * Math.Min(1, t / 0.002) * envelope * (Math.Sin(phase) + (0.25 * Math.Sin(2 * phase))));
        }

        return this;
    }

    /// <summary>What the struck thing rings with: pitch, decay in seconds and level of each of its tones.</summary>
    public Strike Ring(double at, float spread, params ReadOnlySpan<(float Hz, float Decay, float Level)> modes)
    {
        foreach ((float hz, float decay, float level) in modes)
        {
            float turn = 2 * MathF.PI * hz * (1 + (spread * Dice.Noise())) / Wave.Rate;
            float fall = MathF.Exp(-1 / (decay * Wave.Rate));
            float envelope = level * (1 + (0.3f * Dice.Noise()));
            for (int i = Start(at), n = 0; i < _wave.Length && envelope > 1e-5f; i++, n++, envelope *= fall)
            {
                _wave[i] += MathF.Min(1, n / 24f) * envelope * MathF.Sin(turn * (n + 1));
            }
        }

        return this;
    }

    /// <param name="dullHz">Where the upper edge falls to while it fades; 0 keeps it.</param>
    public Strike Burst(double at, double lowHz, double highHz, float rise, float decay, float level, double dullHz = 0)
    {
        Biquad high = default;
        Biquad low = default;
        high.HighPass(lowHz);
        low.LowPass(highHz);
        for (int i = Start(at), n = 0; i < _wave.Length; i++, n++)
        {
            float t = (float)n / Wave.Rate;
            float envelope = t < rise ? t / rise : MathF.Exp(-(t - rise) / decay);
            if (t > rise && envelope < 1e-4f)
            {
                break;
            }

            if (dullHz > 0 && (n & 31) == 0)
            {
                low.LowPass(dullHz + ((highHz - dullHz) * Math.Exp(-t / decay)));
            }

            _wave[i] += level * envelope * low.Run(high.Run(Dice.Noise()));
        }

        return this;
    }

    /// <summary>A clean bell-like note. With <paramref name="hold"/> it stays that long before it ends.</summary>
    public Strike Tone(double at, float note, float decay, float level, float bright, float hold = 0)
    {
        double turn = 2 * Math.PI * 440 * Math.Pow(2, (note - 69) / 12) / Wave.Rate;
        for (int i = Start(at), n = 0; i < _wave.Length; i++, n++)
        {
            double t = (double)n / Wave.Rate;
            double envelope = t < hold ? 1 : Math.Exp(-(t - hold) / decay);
            if (envelope < 2e-4)
            {
                break;
            }

            // The upper tones die first, as in anything that is struck.
            double tone = (envelope * Math.Sin(turn * n)) + (bright * envelope * envelope * Math.Sin(2 * turn * n)) + (bright * 0.5 * Math.Pow(envelope, 3) * Math.Sin(4 * turn * n));
            _wave[i] += (float)(level * (0.5 - (0.5 * Math.Cos(Math.PI * Math.Min(1, t / 0.003)))) * tone);
        }

        return this;
    }

    /// <summary>Lets a function of the time in seconds change every sample.</summary>
    public Strike Shape(Func<double, double> gain)
    {
        for (int i = 0; i < _wave.Length; i++)
        {
            _wave[i] *= (float)gain((double)i / Wave.Rate);
        }

        return this;
    }

    /// <summary>The finished wave: it begins and ends in silence and peaks at the given level.</summary>
    public float[] Finish(float peakDecibels)
    {
        int fade = Math.Min(_wave.Length, Wave.Rate / 50);
        for (int i = 0; i < fade; i++)
        {
            _wave[_wave.Length - 1 - i] *= 0.5f - (0.5f * MathF.Cos(MathF.PI * i / fade));
        }

        _wave[0] = 0;
        float peak = 1e-9f;
        foreach (float value in _wave)
        {
            peak = MathF.Max(peak, MathF.Abs(value));
        }

        float gain = MathF.Pow(10, peakDecibels / 20) / peak;
        for (int i = 0; i < _wave.Length; i++)
        {
            _wave[i] *= gain;
        }

        return _wave;
    }

    private static int Start(double at) => (int)(at * Wave.Rate);
}
