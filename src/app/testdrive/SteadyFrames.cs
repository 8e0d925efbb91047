using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.TestDrive;

/// <summary>Draws more simply where the machine is too slow to drive smoothly, such as one without a graphics card, and finely again when it has room.</summary>
public sealed class SteadyFrames : Component
{
    private const int MeasuredFrames = 12;

    /// <summary>A machine that is far too slow is not left to finish its frames.</summary>
    private const float LongestMeasure = 0.8f;

    /// <summary>A single slow frame says nothing, however slow.</summary>
    private const int FewestFrames = 4;

    private const float SlowestFrame = 1 / 24f;

    /// <summary>So fast that the next finer picture should be fast enough too.</summary>
    private const float FrameWithRoom = 1 / 50f;

    private const float SmallestScale = 0.5f;
    private const float ScaleStep = 0.85f;

    /// <summary>New levels come with shaders that must be built first: such frames say nothing.</summary>
    private const int SettlingFrames = 3;

    /// <summary>Good measures in a row until a finer picture is tried; more after each time that it was too much.</summary>
    private int _patience = 10;

    private readonly int _wantedLevel = Quality.Number;
    private int _count = -SettlingFrames;
    private int _goodMeasures;
    private float _seconds;
    private float _longest;

    protected override void OnFrame()
    {
        if (_count++ < 0)
        {
            return;
        }

        _seconds += Clock.UnscaledDeltaTime;
        _longest = MathF.Max(_longest, Clock.UnscaledDeltaTime);
        if (_count < MeasuredFrames && (_seconds < LongestMeasure || _count < FewestFrames))
        {
            return;
        }

        // Without the longest one: something may have been loaded in it.
        float frame = (_seconds - _longest) / (_count - 1);
        (_count, _seconds, _longest) = (0, 0, 0);
        _goodMeasures = frame < FrameWithRoom ? _goodMeasures + 1 : 0;
        if (frame > SlowestFrame)
        {
            Change(DrawMoreSimply(isFarTooSlow: frame > 3 * SlowestFrame));
        }
        else if (_goodMeasures >= _patience)
        {
            _goodMeasures = 0;
            _patience *= 2;
            Change(DrawMoreFinely());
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

        WorldRenderer.RenderScale *= ScaleStep;
        return true;
    }

    private bool DrawMoreFinely()
    {
        if (WorldRenderer.RenderScale < 1)
        {
            WorldRenderer.RenderScale = MathF.Min(1, WorldRenderer.RenderScale / ScaleStep);
            return true;
        }

        if (Quality.Number >= _wantedLevel)
        {
            return false;
        }

        Quality.Number++;
        return true;
    }

    private void Change(bool isChanged)
    {
        if (isChanged)
        {
            _count = -SettlingFrames;
        }
    }
}
