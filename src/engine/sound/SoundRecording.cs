namespace Tovan.Engine.Sound;

/// <summary>Writes down what the game sounds like, frame by frame, without a sound card. Only one can run at a time.</summary>
public sealed class SoundRecording : IDisposable
{
    private readonly Mixer _mixer = new(isExact: true);
    private readonly List<float> _samples = [];
    private readonly float[] _block = new float[Mixer.BlockFrames * 2];
    private double _owedFrames;

    public SoundRecording()
    {
        if (Sounds.Mixer is not null)
        {
            throw new InvalidOperationException("Sounds already go to a device or to another recording.");
        }

        Sounds.HearWith(_mixer);
        FrameLoop.AddHook(FramePhase.AfterDraw, Record);
    }

    /// <summary>Frames a second.</summary>
    public static int Rate => Wave.Rate;

    /// <summary>Left and right in turn.</summary>
    public ReadOnlySpan<float> Samples => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_samples);

    public void Save(string file) => WaveFile.Save(file, Samples, channels: 2);

    public void Dispose()
    {
        FrameLoop.RemoveHook(FramePhase.AfterDraw, Record);
        Sounds.HearWith(null);
    }

    private void Record()
    {
        _owedFrames += Clock.UnscaledDeltaTime * (double)Wave.Rate;
        for (; _owedFrames >= Mixer.BlockFrames; _owedFrames -= Mixer.BlockFrames)
        {
            _mixer.Block(_block);
            _samples.AddRange(_block);
        }
    }
}
