namespace Tovan.Engine.Sound;

/// <summary>An engine from its firing order: a pressure pulse for each cylinder, two exhaust pipes, and noise that rides on the pulses.</summary>
internal sealed class NearEngine(EngineLayout layout, int seed)
{
    private const int PulseLength = 1024;
    private const int PipeLength = 1024;
    private const float PipeReflection = -0.52f;

    /// <summary>Metres a second in hot exhaust gas.</summary>
    private const float GasSpeed = 480;

    /// <summary>Pulses from hard to soft: how many degrees of the crank they rise and fall.</summary>
    private static readonly float[][] s_pulses = [Pulse(3, 22), Pulse(6, 30), Pulse(12, 42), Pulse(24, 58), Pulse(48, 80)];

    private readonly float[] _strength = [.. layout.Strength];
    private readonly float[] _firstPipe = new float[PipeLength];
    private readonly float[] _secondPipe = new float[PipeLength];
    private readonly float _cylinderSpread = 1;
    private readonly float _roughness = 1;
    private Dice _dice = new(seed);
    private float _rpm = 800;
    private float _load;
    private float _softness = 1;
    private float _hunting;
    private float _firstDull;
    private float _secondDull;
    private int _pipeAt;
    private bool _isTuned;
    private Biquad _dull;
    private Biquad _duller;
    private Biquad _body;
    private Biquad _bark;
    private Biquad _air;
    private Biquad _rumble;
    private Biquad _gasNoise;
    private Biquad _valveNoise;

    /// <summary>An engine without chance, to be recorded.</summary>
    private NearEngine(EngineLayout layout) : this(layout, 1) => _cylinderSpread = _roughness = 0;

    /// <summary>0 to 1 over the two turns of a cycle.</summary>
    public double Phase { get; private set; }

    /// <summary>One cycle at steady revolutions, beginning where the first cylinder fires.</summary>
    public static float[] BakeCycle(EngineLayout layout, float rpm)
    {
        const float load = 0.6f;
        NearEngine engine = new(layout);
        float[] block = new float[Mixer.BlockFrames];
        for (int i = 0; i < 400; i++)
        {
            engine.Render(block, rpm, load);
        }

        int period = (int)Math.Round(120.0 * Wave.Rate / rpm);
        float[] turn = new float[period + 64];
        double begin = engine.Phase;
        engine.Render(turn, rpm, load);
        float[] cycle = new float[FarEngine.CycleLength + 1];
        for (int i = 0; i < FarEngine.CycleLength; i++)
        {
            double at = (((double)i / FarEngine.CycleLength) - begin + 1) % 1 * period;
            int index = (int)at;
            cycle[i] = turn[index] + ((turn[index + 1] - turn[index]) * (float)(at - index));
        }

        cycle[^1] = cycle[0];
        return cycle;
    }

    /// <summary>Takes over from the far form in the middle of a cycle.</summary>
    public void Join(double phase, float rpm, float load)
    {
        Phase = phase;
        _rpm = rpm;
        _load = load;
    }

    /// <summary>SPEED: the dearest loop of the mix, so everything that may stay constant over a block is worked out before it.</summary>
    /// <param name="load">-1 (pushed by the car) to 1 (full throttle).</param>
    public void Render(Span<float> output, float rpm, float load)
    {
        int count = output.Length;
        float fromRpm = _rpm;
        _rpm += (rpm - _rpm) * MathF.Min(1, count / (0.03f * Wave.Rate));
        _load += (load - _load) * MathF.Min(1, count / (0.05f * Wave.Rate));
        float pull = Math.Clamp(_load, 0, 1);
        float push = Math.Clamp(-_load, 0, 1);
        float revs = Math.Clamp((_rpm - 800) / 5700, 0, 1);
        Tune(revs, pull);

        // Idling engines hunt a little.
        _hunting += ((_dice.Noise() * 0.012f * (1 - revs) * (1 - revs) * _cylinderSpread) - _hunting) * 0.02f * count / 64;
        float spread = (0.05f + (0.09f * (1 - revs) * (1 - pull)) + (0.22f * push)) * _cylinderSpread;
        float gas = _roughness * (0.1f + (0.38f * pull)) * (0.5f + (0.5f * revs)) * 2.2f;
        float valves = _roughness * 0.02f * (0.8f + revs);
        float drive = (0.75f + (0.45f * pull)) * (0.8f + (0.2f * pull) - (0.1f * push));
        float level = layout.Level * (0.95f + (0.05f * revs)) * (0.78f + (0.22f * pull)) * EngineVoice.Hush(_rpm);
        int firstDelay = (int)(layout.PipeMetres.First * Wave.Rate * 2 / GasSpeed);
        int secondDelay = (int)(layout.PipeMetres.Second * Wave.Rate * 2 / GasSpeed);

        // The rise takes milliseconds, not degrees: otherwise idling could not be heard.
        float fromSoftness = _softness;
        float riseMs = 1.25f - (0.88f * pull) + (0.25f * push);
        _softness = Math.Clamp(MathF.Log2(riseMs * 0.006f * MathF.Max(600, _rpm) / 3), 0, 3.999f);
        for (int i = 0; i < count; i++)
        {
            float t = (float)i / count;
            double step = (fromRpm + ((_rpm - fromRpm) * t)) * (1 + _hunting) / 120.0 / Wave.Rate;
            Phase += step;
            if (Phase >= 1)
            {
                Phase -= 1;
            }

            (float first, float second, float pressure) = Fire(step, fromSoftness + ((_softness - fromSoftness) * t), spread, push > 0.3f);
            int at = _pipeAt;
            _pipeAt = (at + 1) & (PipeLength - 1);
            _firstDull += 0.35f * (_firstPipe[(at - firstDelay) & (PipeLength - 1)] - _firstDull);
            _secondDull += 0.35f * (_secondPipe[(at - secondDelay) & (PipeLength - 1)] - _secondDull);
            first += PipeReflection * _firstDull;
            second += PipeReflection * _secondDull;
            _firstPipe[at] = first;
            _secondPipe[at] = second;

            float noise = _dice.Noise();
            float value = (first + (0.85f * second) + (_gasNoise.Run(noise) * pressure * gas)) * drive;
            value /= 1 + (0.35f * MathF.Abs(value));
            value = _air.Run(_bark.Run(_body.Run(_duller.Run(_dull.Run(value)))));
            value += _valveNoise.Run(noise) * (0.5f + pressure) * valves;
            output[i] = _rumble.Run(value) * level;
        }
    }

    private static float[] Pulse(double rise, double fall)
    {
        float[] pulse = new float[PulseLength + 2];
        double sum = 0;
        double windowSum = 0;
        for (int i = 0; i <= PulseLength; i++)
        {
            double degrees = 360.0 * i / PulseLength;
            double value = degrees < rise ? 0.5 - (0.5 * Math.Cos(Math.PI * degrees / rise)) : Math.Exp(-(degrees - rise) / fall);
            value += degrees is > 60 and < 240 ? 0.18 * Math.Pow(Math.Sin(Math.PI * (degrees - 60) / 180), 2) : 0;
            value *= degrees > 290 ? 0.5 + (0.5 * Math.Cos(Math.PI * (degrees - 290) / 70)) : 1;
            pulse[i] = (float)value;
            sum += value;
            windowSum += Window(i);
        }

        // Without a mean there is no thump when the engine starts.
        for (int i = 0; i <= PulseLength; i++)
        {
            pulse[i] -= (float)(sum / windowSum * Window(i));
        }

        return pulse;

        static double Window(int i) => Math.Pow(Math.Sin(Math.PI * i / PulseLength), 2);
    }

    private void Tune(float revs, float pull)
    {
        if (!_isTuned)
        {
            _isTuned = true;
            _rumble.HighPass(32);
        }

        double cutoff = 620 + (800 * revs) + (4400 * pull * (0.35 + (0.65 * revs)));
        _dull.LowPass(cutoff, 0.8);
        _duller.LowPass(cutoff * 2.2, 0.6);
        _body.Peak(layout.BodyHz, 1.1, 2.5 + (2 * revs));
        _bark.Peak(layout.BarkHz * (1 + (0.15 * revs)), 1.1, 8 - (3 * revs) + (2 * pull));
        _air.Peak(layout.AirHz, 1, 7 * pull);
        _gasNoise.BandPass(380 + (500 * revs), 0.8);
        _valveNoise.BandPass(2600 + (1400 * revs), 0.9);
    }

    private (float First, float Second, float Pressure) Fire(double step, float softness, float spread, bool canBang)
    {
        int harder = (int)softness;
        softness -= harder;
        float[] hard = s_pulses[harder];
        float[] soft = s_pulses[harder + 1];
        float phase = (float)Phase;
        float first = 0;
        float second = 0;
        float pressure = 0;
        float[] firing = layout.Firing;
        for (int k = 0; k < firing.Length; k++)
        {
            float since = phase - firing[k];
            since += since < 0 ? 1 : 0;
            if (since >= 0.5f)
            {
                continue;
            }

            if (since < step)
            {
                float bang = canBang && _cylinderSpread > 0 && _dice.Share() < 0.02f ? 2.2f : 1;
                _strength[k] = layout.Strength[k] * (1 + (spread * _dice.Bell())) * bang;
            }

            float at = since * 2 * PulseLength;
            int index = (int)at;
            at -= index;
            float hardValue = hard[index] + ((hard[index + 1] - hard[index]) * at);
            float softValue = soft[index] + ((soft[index + 1] - soft[index]) * at);
            float value = _strength[k] * (hardValue + ((softValue - hardValue) * softness));
            if (layout.SecondBank[k])
            {
                second += value;
            }
            else
            {
                first += value;
            }

            pressure += MathF.Max(0, value);
        }

        return (first, second, pressure);
    }
}
