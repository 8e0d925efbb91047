namespace Tovan.Engine.Sound;

/// <summary>Mixed sound on its way from the thread that mixes to the thread of the sound card, which asks for pieces of any size.</summary>
public sealed class SoundStore(int size)
{
    private readonly float[] _ring = new float[size];
    private long _written;
    private long _read;

    /// <summary>How much was ever taken: it stands still when the sound card does.</summary>
    public long Taken => Volatile.Read(ref _read);

    public int Room => _ring.Length - (int)(_written - Volatile.Read(ref _read));

    /// <summary>No more than there is <see cref="Room"/> for.</summary>
    public void Put(ReadOnlySpan<float> samples)
    {
        int at = (int)(_written % _ring.Length);
        int first = Math.Min(samples.Length, _ring.Length - at);
        samples[..first].CopyTo(_ring.AsSpan(at));
        samples[first..].CopyTo(_ring);
        Volatile.Write(ref _written, _written + samples.Length);
    }

    /// <summary>What is missing is silence.</summary>
    public void Take(Span<float> samples)
    {
        int count = (int)Math.Min(samples.Length, Volatile.Read(ref _written) - _read);
        int at = (int)(_read % _ring.Length);
        int first = Math.Min(count, _ring.Length - at);
        _ring.AsSpan(at, first).CopyTo(samples);
        _ring.AsSpan(0, count - first).CopyTo(samples[first..]);
        samples[count..].Clear();
        Volatile.Write(ref _read, _read + count);
    }
}
