namespace Tovan.Engine.Sound;

/// <summary>One car's engine, which changes between its near and its far form without a seam.</summary>
internal sealed class EngineVoice(EngineLayout layout, int seed)
{
    private const float ChangeSeconds = 0.1f;

    /// <summary>No petrol engine gets here; an electric car's motor does when its wheels spin freely.</summary>
    private const float WhistlingRpm = 10_500;

    private readonly NearEngine _near = new(layout, seed);
    private readonly FarEngine _far = new(layout, seed);
    private float _nearness = -1;

    /// <summary>A tone that high would whistle where the ear is keenest, so it is taken back.</summary>
    public static float Hush(float rpm) => MathF.Pow(MathF.Min(1, WhistlingRpm / rpm), 3);

    public void Render(Span<float> output, Span<float> scratch, float rpm, float load, bool isNear)
    {
        float goal = isNear ? 1 : 0;
        float step = output.Length / (ChangeSeconds * Wave.Rate);
        float from = _nearness < 0 ? goal : _nearness;
        float to = from + Math.Clamp(goal - from, -step, step);
        _nearness = to;
        if (from > 0 || to > 0)
        {
            if (from == 0)
            {
                _near.Join(_far.Phase, rpm, load);
            }

            _near.Render(output, rpm, load);
        }

        if (from == 1 && to == 1)
        {
            return;
        }

        if (from == 1)
        {
            _far.Join(_near.Phase, rpm);
        }

        _far.Render(scratch, rpm);
        for (int i = 0; i < output.Length; i++)
        {
            float share = from + ((to - from) * i / output.Length);
            output[i] = (share > 0 ? output[i] * MathF.Sqrt(share) : 0) + (scratch[i] * MathF.Sqrt(1 - share));
        }
    }
}
