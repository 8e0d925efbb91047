using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.TestDrive;

/// <summary>Draws more simply where the machine is too slow to drive smoothly, such as one without a graphics card.</summary>
public sealed class SteadyFrames : Component
{
    private const int MeasuredFrames = 12;
    private const float SlowestFrame = 1 / 24f;
    private const float SmallestScale = 0.4f;

    private int _count;
    private float _seconds;

    protected override void OnFrame()
    {
        _seconds += Clock.UnscaledDeltaTime;
        if (++_count < MeasuredFrames)
        {
            return;
        }

        float frame = _seconds / _count;
        (_count, _seconds) = (0, 0);
        if (frame < SlowestFrame)
        {
            return;
        }

        if (Quality.Number > 0)
        {
            // Far too slow: no need to go down step by step.
            Quality.Number -= frame > 3 * SlowestFrame ? 3 : 1;
        }
        else if (WorldRenderer.RenderScale > SmallestScale)
        {
            WorldRenderer.RenderScale *= 0.8f;
        }
    }
}
