namespace Tovan.Engine.Sound;

/// <summary>A stretch of stereo music. Notes near the end ring on at the beginning, so that it can go round.</summary>
public sealed class Score(double seconds, int seed)
{
    public const double LoopSeconds = 60;

    private readonly float[] _wave = new float[2 * (int)(seconds * Wave.Rate)];

    public Dice Dice = new(seed);

    private int Frames => _wave.Length / 2;

    /// <param name="partials">Level of the tone and of its overtones.</param>
    /// <param name="fall">Seconds in which a plucked note dies; 0 for one that is held.</param>
    public void Note(double at, float note, double hold, double rise, double release, float level, float side, ReadOnlySpan<float> partials, float fall = 0)
    {
        float[] envelope = Envelope(hold, rise, release, level, fall);
        double hz = 440 * Math.Pow(2, (note - 69) / 12);
        for (int k = 0; k < partials.Length && hz * (k + 1) < 9000; k++)
        {
            AddPartial(at, hz * (k + 1), k, partials[k], side, envelope, level, isPlucked: fall > 0);
        }
    }

    /// <summary>A drum: a falling tone, noise, or both.</summary>
    public void Hit(double at, float fromHz, float toHz, float decay, float level, float side, float noise, float cutoffHz)
    {
        (float left, float right) = Sides(side);
        Biquad low = default;
        Biquad high = default;
        low.LowPass(cutoffHz);
        high.HighPass(fromHz > 0 ? 60 : cutoffHz * 0.45f);
        double phase = 0;
        int frame = (int)(at * Wave.Rate) % Frames;
        for (int i = 0; i < (int)(decay * 8 * Wave.Rate); i++, frame = frame + 1 == Frames ? 0 : frame + 1)
        {
            float t = (float)i / Wave.Rate;
            phase += 2 * Math.PI * (toHz + ((fromHz - toHz) * Math.Exp(-t / 0.03))) / Wave.Rate;
            float value = (fromHz > 0 ? (float)Math.Sin(phase) : 0) + (noise * high.Run(low.Run(Dice.Noise())));
            value *= MathF.Exp(-t / decay) * MathF.Min(1, t / 0.0015f) * level;
            _wave[2 * frame] += value * left;
            _wave[(2 * frame) + 1] += value * right;
        }
    }

    /// <summary>Four delays that feed each other. It runs twice and keeps the second round, so that the end still sounds at the beginning.</summary>
    public void Echo(float share, float feedback, float dullness)
    {
        float[][] lines = [new float[2473], new float[3109], new float[3889], new float[4591]];
        Span<int> at = stackalloc int[4];
        Span<float> dull = stackalloc float[4];
        float[] echo = new float[_wave.Length];
        float turn = 0.5f * feedback;
        for (int i = 0; i < 2 * Frames; i++)
        {
            int frame = i % Frames;
            for (int k = 0; k < 4; k++)
            {
                dull[k] += dullness * (lines[k][at[k]] - dull[k]);
            }

            (float a, float b, float c, float d) = (dull[0], dull[1], dull[2], dull[3]);
            echo[2 * frame] = a + c;
            echo[(2 * frame) + 1] = b + d;
            lines[0][at[0]] = _wave[2 * frame] + (turn * (a + b + c + d));
            lines[1][at[1]] = _wave[(2 * frame) + 1] + (turn * (a - b + c - d));
            lines[2][at[2]] = turn * (a + b - c - d);
            lines[3][at[3]] = turn * (a - b - c + d);
            for (int k = 0; k < 4; k++)
            {
                at[k] = at[k] + 1 == lines[k].Length ? 0 : at[k] + 1;
            }
        }

        for (int i = 0; i < _wave.Length; i++)
        {
            _wave[i] += share * echo[i];
        }
    }

    /// <summary>The finished wave without rumble and at the given loudness.</summary>
    public float[] Finish(double loudness)
    {
        for (int channel = 0; channel < 2; channel++)
        {
            Biquad rumble = default;
            rumble.HighPass(35);
            for (int i = 0; i < 2 * Frames; i++)
            {
                // The first round only brings the filter into the state that it ends with.
                ref float sample = ref _wave[(2 * (i % Frames)) + channel];
                float value = rumble.Run(sample);
                sample = i < Frames ? sample : value;
            }
        }

        float gain = (float)Math.Pow(10, (loudness - Loudness.Of(_wave)) / 20);
        for (int i = 0; i < _wave.Length; i++)
        {
            _wave[i] *= gain;
        }

        return _wave;
    }

    private static (float Left, float Right) Sides(float side) => (MathF.Cos(side * MathF.PI / 2), MathF.Sin(side * MathF.PI / 2));

    /// <summary>One value for every 32 samples.</summary>
    private static float[] Envelope(double hold, double rise, double release, float level, float fall)
    {
        float[] envelope = new float[((int)((hold + release) * Wave.Rate) / 32) + 2];
        for (int i = 0; i < envelope.Length; i++)
        {
            double t = i * 32.0 / Wave.Rate;
            double value = t < rise ? 0.5 - (0.5 * Math.Cos(Math.PI * t / rise)) : 1;
            value *= fall > 0 ? Math.Exp(-t / fall) : 1;
            value *= t > hold ? 0.5 + (0.5 * Math.Cos(Math.PI * Math.Min(1, (t - hold) / release))) : 1;
            envelope[i] = (float)value * level;
        }

        return envelope;
    }

    /// <summary>SPEED: a turning pointer instead of a sine for each sample; a minute of music has hundreds of long notes.</summary>
    private void AddPartial(double at, double hz, int number, float share, float side, float[] envelope, float level, bool isPlucked)
    {
        (float left, float right) = Sides(side);
        (float sin, float cos) = MathF.SinCos((float)(2 * Math.PI * hz / Wave.Rate));
        (float x, float y) = MathF.SinCos(number * number * 1.7f % 6.28f);
        int frame = (int)(at * Wave.Rate) % Frames;
        int length = (envelope.Length - 2) * 32;
        for (int i = 0; i < length; i++)
        {
            int step = i >> 5;
            float loud = envelope[step] + ((envelope[step + 1] - envelope[step]) * ((i & 31) / 32f));
            loud *= isPlucked && number > 0 ? MathF.Min(1, envelope[step] / level) : 1;
            (x, y) = ((x * cos) + (y * sin), (y * cos) - (x * sin));
            float value = x * loud * share;
            _wave[2 * frame] += value * left;
            _wave[(2 * frame) + 1] += value * right;
            frame = frame + 1 == Frames ? 0 : frame + 1;
        }
    }
}
