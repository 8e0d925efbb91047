namespace Tovan.Engine.Sound;

/// <summary>Keeps the mix below full scale. It holds every block back by one, so the gain is down before a peak arrives.</summary>
internal sealed class Limiter
{
    private const float Ceiling = 0.89f;

    private readonly float[] _held = new float[Mixer.BlockFrames * 2];
    private float _gain = 1;
    private float _heldNeeds = 1;
    private float _level = -1;

    public void Run(Span<float> block, Span<float> output, float level)
    {
        float from = _level < 0 ? level : _level;
        _level = level;
        float peak = 0;
        for (int i = 0; i < block.Length; i++)
        {
            block[i] *= from + ((level - from) * i / block.Length);
            peak = MathF.Max(peak, MathF.Abs(block[i]));
        }

        float needed = peak > Ceiling ? Ceiling / peak : 1;
        float goal = MathF.Min(MathF.Min(needed, _heldNeeds), _gain + ((1 - _gain) * 0.035f));
        for (int i = 0; i < block.Length; i++)
        {
            output[i] = _held[i] * (_gain + ((goal - _gain) * i / block.Length));
        }

        _gain = goal;
        _heldNeeds = needed;
        block.CopyTo(_held);
    }
}
