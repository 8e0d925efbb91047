namespace Tovan.Engine.Sound;

/// <summary>The cheap form of an engine that is not among the nearest: recorded cycles, read at the speed of the crank.</summary>
internal sealed class FarEngine(EngineLayout layout, int seed)
{
    public const int CycleLength = 2048;

    public static readonly float[] BakedRpm = [800, 1600, 3200, 6400];

    private readonly float[][] _cycles = layout.FarCycles;
    private float _rpm = 800;
    private Biquad _dull;

    public double Phase { get; private set; } = new Dice(seed).Share();

    public void Join(double phase, float rpm)
    {
        Phase = phase;
        _rpm = rpm;
    }

    public void Render(Span<float> output, float rpm)
    {
        float from = _rpm;
        _rpm += (rpm - _rpm) * MathF.Min(1, output.Length / (0.05f * Wave.Rate));
        float octave = Math.Clamp(MathF.Log2(MathF.Max(1, _rpm) / BakedRpm[0]), 0, 2.999f);
        float[] low = _cycles[(int)octave];
        float[] high = _cycles[(int)octave + 1];
        octave -= (int)octave;
        _dull.LowPass(700 + (0.35f * _rpm));
        float level = layout.FarLevel * EngineVoice.Hush(_rpm);
        for (int i = 0; i < output.Length; i++)
        {
            Phase += (from + ((_rpm - from) * i / output.Length)) / 120.0 / Wave.Rate;
            if (Phase >= 1)
            {
                Phase -= 1;
            }

            // In double: as a float, 0.99999999 would be 1 and lie outside.
            double at = Phase * CycleLength;
            int index = (int)at;
            float share = (float)(at - index);
            float lowValue = low[index] + ((low[index + 1] - low[index]) * share);
            float highValue = high[index] + ((high[index + 1] - high[index]) * share);
            output[i] = _dull.Run(lowValue + ((highValue - lowValue) * octave)) * level;
        }
    }
}
