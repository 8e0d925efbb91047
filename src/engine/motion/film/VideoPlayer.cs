using Tovan.Engine.Picture;

namespace Tovan.Engine.Motion;

/// <summary>Runs the time of a <see cref="VideoClip"/> and always tells its end, also without any clip.</summary>
public sealed class VideoPlayer : Component
{
    public VideoClip? Clip { get; set; }

    public bool PlaysOnActivation { get; set; }

    public bool Loops { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Seconds since the start.</summary>
    [Transient]
    public double Time { get; set; }

    public float Duration => Clip ? Clip.Duration : 0;

    /// <summary>What to show in a raw image.</summary>
    public Texture? Picture => Clip ? Clip.Still : null;

    /// <summary>The film ran to its end; with <see cref="Loops"/> each time.</summary>
    public event Action<VideoPlayer>? Ended;

    public void Play() => IsPlaying = true;

    public void Pause() => IsPlaying = false;

    public void Stop()
    {
        IsPlaying = false;
        Time = 0;
    }

    protected override void OnEnabled()
    {
        if (PlaysOnActivation)
        {
            Time = 0;
            Play();
        }
    }

    protected override void OnFrame()
    {
        if (!IsPlaying)
        {
            return;
        }

        // Films go on while the game stands still.
        Time += Clock.UnscaledDeltaTime;
        if (Time >= Duration)
        {
            Time = 0;
            IsPlaying = Loops;
            Guard.Tell(Ended, listener => listener(this));
        }
    }
}
