using System.Buffers;

namespace SceneToolkit;

/// <summary>Items to be written one after the other; the storage grows and can be used again.</summary>
public sealed class NetworkBuffer<T>(int capacity) : IBufferWriter<T>
{
    public const int DefaultCapacity = 1500;

    internal T[] buffer = new T[capacity];

    public NetworkBuffer()
        : this(DefaultCapacity)
    {
    }

    /// <summary>Items written so far.</summary>
    public int Position { get; private set; }

    public int Capacity => buffer.Length;

    public static implicit operator ReadOnlySpan<T>(NetworkBuffer<T> writer) => writer.buffer.AsSpan(0, writer.Position);

    public static implicit operator ArraySegment<T>(NetworkBuffer<T> writer) => new(writer.buffer, 0, writer.Position);

    public void Write(T value)
    {
        EnsureCapacity(Position + 1);
        buffer[Position++] = value;
    }

    public void Advance(int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        if (Position > buffer.Length - count)
        {
            throw new InvalidOperationException("Buffer overflow");
        }

        Position += count;
    }

    /// <summary>Exactly as much room as asked for.</summary>
    public Memory<T> GetMemory(int sizeHint = 0)
    {
        EnsureCapacity(Position + sizeHint);
        return buffer.AsMemory(Position, sizeHint);
    }

    /// <summary>Exactly as much room as asked for.</summary>
    public Span<T> GetSpan(int sizeHint = 0) => GetMemory(sizeHint).Span;

    public void Reset() => Position = 0;

    private void EnsureCapacity(int capacity)
    {
        if (buffer.Length < capacity)
        {
            Array.Resize(ref buffer, Math.Max(capacity, buffer.Length * 2));
        }
    }
}
