using Raylib_cs;

namespace Tovan.Engine.Sound;

/// <summary>Sound on its way to the card, in two halves of the library's own memory: one is played while the other is filled.</summary>
internal sealed class HalvedStream
{
    /// <summary>The library plays a centred stream this much too quietly.</summary>
    private const float CentreGain = 1 / 0.6875f;

    private readonly AudioStream _stream;

    /// <param name="leastFrames">How long a half is at least.</param>
    /// <param name="askedFrames">What the card takes at once: the library makes no half shorter, and what is not given of one is silence.</param>
    public HalvedStream(int leastFrames, int askedFrames)
    {
        Frames = (Math.Max(leastFrames, askedFrames) + Mixer.BlockFrames - 1) / Mixer.BlockFrames * Mixer.BlockFrames;
        Raylib.SetAudioStreamBufferSizeDefault(Frames);
        _stream = Raylib.LoadAudioStream(Wave.Rate, 32, 2);
        Raylib.SetAudioStreamVolume(_stream, CentreGain);
    }

    /// <summary>Of a half; whole blocks of the mix.</summary>
    public int Frames { get; }

    public bool HasRoom => Raylib.IsAudioStreamProcessed(_stream);

    public void Play() => Raylib.PlayAudioStream(_stream);

    public void Stop() => Raylib.StopAudioStream(_stream);

    /// <param name="samples">A half, left and right in turn.</param>
    public unsafe void Give(ReadOnlySpan<float> samples)
    {
        fixed (float* first = samples)
        {
            Raylib.UpdateAudioStream(_stream, first, Frames);
        }
    }

    public void Unload() => Raylib.UnloadAudioStream(_stream);
}
