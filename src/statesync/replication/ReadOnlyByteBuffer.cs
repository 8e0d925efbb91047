namespace Tovan.StateSync;

/// <summary>A window over received bytes, which are never copied.</summary>
public sealed class ReadOnlyByteBuffer
{
    private byte[] mBuffer = [];
    private int mOffset;
    private int mEnd;
    private ReadOnlyByteBuffer? _subReader;

    public ReadOnlyByteBuffer()
    {
    }

    public ReadOnlyByteBuffer(byte[] buffer) => Setup(buffer);

    public void Setup(byte[] buffer)
    {
        mBuffer = buffer;
        mOffset = 0;
        mEnd = buffer.Length;
    }

    /// <summary>The byte that lies <paramref name="i"/> ahead; 0 outside the window.</summary>
    public byte At(int i) => (uint)i < (uint)Size() ? mBuffer[mOffset + i] : (byte)0;

    public byte AtAndIncOffset(int i, int inc)
    {
        byte value = At(i);
        IncrOffset(inc);
        return value;
    }

    /// <summary>Moves on, never back and never beyond the end.</summary>
    public void IncrOffset(int inc) => mOffset = inc < 0 || inc > mEnd - mOffset ? mEnd : mOffset + inc;

    public bool Empty() => mOffset >= mEnd;

    public int Size() => mEnd - mOffset;

    public byte[] Bytes() => Span.ToArray();

    public ReadOnlySpan<byte> Span => mBuffer.AsSpan(mOffset, mEnd - mOffset);

    /// <summary>Points the one child window at a part of this one, cut at its end.</summary>
    public ReadOnlyByteBuffer SubBuffer(int offset, int end)
    {
        ReadOnlyByteBuffer sub = _subReader ??= new ReadOnlyByteBuffer();
        sub.mBuffer = mBuffer;
        sub.mOffset = mOffset + Math.Clamp(offset, 0, Size());
        sub.mEnd = mOffset + Math.Clamp(end, sub.mOffset - mOffset, Size());
        return sub;
    }
}
