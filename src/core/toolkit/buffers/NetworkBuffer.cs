using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace SceneToolkit;

/// <summary>Bytes to be written one after the other; the storage grows and can be used again.</summary>
/// <remarks>What it hands out shares the storage: it holds until the buffer grows, is cleared or goes back to its pool.</remarks>
public sealed class NetworkBuffer : IBufferWriter<byte>
{
    public const int DefaultCapacity = 1500;

    internal byte[] buffer;

    public NetworkBuffer()
        : this(DefaultCapacity)
    {
    }

    public NetworkBuffer(int capacity) => buffer = new byte[capacity];

    /// <summary>Writes into the array itself.</summary>
    public NetworkBuffer(byte[] array) => buffer = array;

    /// <summary>Goes on behind what the segment holds.</summary>
    public NetworkBuffer(ArraySegment<byte> segment)
    {
        buffer = segment.Array!;
        Position = segment.Offset + segment.Count;
    }

    /// <summary>Bytes written so far.</summary>
    public int Position { get; private set; }

    public int Capacity => buffer.Length;

    /// <summary>Any byte of the storage, written or not.</summary>
    public byte this[int index]
    {
        get => buffer[index];
        set => buffer[index] = value;
    }

    public static implicit operator ReadOnlySpan<byte>(NetworkBuffer writer) => writer.buffer.AsSpan(0, writer.Position);

    public static implicit operator ArraySegment<byte>(NetworkBuffer writer) => writer.ToArraySegment();

    /// <summary>Takes a plain value from the front of the segment, in the byte order of memory.</summary>
    public static T ReadBlittable<T>(ref ArraySegment<byte> segment) where T : unmanaged
    {
        if (segment.Array is null)
        {
            throw new NullReferenceException("ArraySegment<byte>.Array is null");
        }

        int size = Unsafe.SizeOf<T>();
        ArgumentOutOfRangeException.ThrowIfLessThan(segment.Count, size, nameof(segment));
        T value = MemoryMarshal.Read<T>(segment);
        segment = segment.Slice(size);
        return value;
    }

    /// <summary>Counts bytes as written that were put into the view handed out last.</summary>
    public void Advance(int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        if (Position > buffer.Length - count)
        {
            throw new InvalidOperationException("Buffer overflow");
        }

        Position += count;
    }

    /// <summary>All the room behind what is written, at least as much as asked for.</summary>
    public Memory<byte> GetMemory(int sizeHint = 0)
    {
        EnsureCapacity(Position + Math.Max(1, sizeHint));
        return buffer.AsMemory(Position);
    }

    /// <summary>All the room behind what is written, at least as much as asked for.</summary>
    public Span<byte> GetSpan(int sizeHint = 0) => GetMemory(sizeHint).Span;

    /// <summary>Writes zeros over what was written and starts again.</summary>
    public void Clear()
    {
        Array.Clear(buffer, 0, Position);
        Position = 0;
    }

    /// <summary>Starts again; the bytes stay until they are written over.</summary>
    public void Reset() => Position = 0;

    public ArraySegment<byte> ToArraySegment() => new(buffer, 0, Position);

    public void WriteBlittable<T>(T value) where T : unmanaged
    {
        int size = Unsafe.SizeOf<T>();
        MemoryMarshal.Write(GetSpan(size), value);
        Position += size;
    }

    private void EnsureCapacity(int capacity)
    {
        if (buffer.Length < capacity)
        {
            Array.Resize(ref buffer, Math.Max(capacity, buffer.Length * 2));
        }
    }
}
