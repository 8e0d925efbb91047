using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.TestDrive;

/// <summary>Draws more simply where the machine is too slow to drive smoothly, such as one without a graphics card.</summary>
public sealed class SteadyFrames : Component
{
    private const int MeasuredFrames = 12;

    /// <summary>A machine that is far too slow is not left to finish its frames.</summary>
    private const float LongestMeasure = 0.4f;

    private const float SlowestFrame = 1 / 24f;
    private const float SmallestScale = 0.5f;

    /// <summary>New levels come with shaders that must be built first: such frames say nothing.</summary>
    private const int SettlingFrames = 3;

    private int _count = -SettlingFrames;
    private float _seconds;

    protected override void OnFrame()
    {
        if (_count++ < 0)
        {
            return;
        }

        _seconds += Clock.UnscaledDeltaTime;
        if (_count < MeasuredFrames && _seconds < LongestMeasure)
        {
            return;
        }

        float frame = _seconds / _count;
        (_count, _seconds) = (0, 0);
        if (frame > SlowestFrame && DrawMoreSimply(isFarTooSlow: frame > 3 * SlowestFrame))
        {
            _count = -SettlingFrames;
        }
    }

    private static bool DrawMoreSimply(bool isFarTooSlow)
    {
        if (Quality.Number > 0)
        {
            Quality.Number -= isFarTooSlow ? Quality.Number : 1;
            return true;
        }

        if (WorldRenderer.RenderScale <= SmallestScale)
        {
            return false;
        }

        WorldRenderer.RenderScale *= 0.85f;
        return true;
    }
}
