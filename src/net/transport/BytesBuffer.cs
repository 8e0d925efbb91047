using System.Buffers;
using Google.Protobuf;

namespace Tovan.Network;

/// <summary>Bytes of a message on their way from one thread to another, in an array lent by a pool.</summary>
public sealed class BytesBuffer
{
    private const int LongestPooledArray = 64 * 1024;
    private const int ArraysPerSize = 128;

    // Arrays are lent on one thread and come back on another, which the shared pool of the runtime serves badly.
    private static readonly ArrayPool<byte> s_arrays = ArrayPool<byte>.Create(LongestPooledArray, ArraysPerSize);

    private byte[] _bytes = [];

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Span => _bytes.AsSpan(0, Length);

    public void Write(ReadOnlySpan<byte> data) => data.CopyTo(Resize(data.Length));

    /// <summary>The bytes are made at once: the message may be changed and used again.</summary>
    public void Write(IMessage message) => message.WriteTo(Resize(message.CalculateSize()));

    /// <summary>Gives the array back, wiped: what one message held must not show in another.</summary>
    public void Clear()
    {
        if (_bytes.Length > 0)
        {
            s_arrays.Return(_bytes, clearArray: true);
        }

        _bytes = [];
        Length = 0;
    }

    private Span<byte> Resize(int length)
    {
        if (_bytes.Length < length)
        {
            Clear();
            _bytes = s_arrays.Rent(length);
        }

        Length = length;
        return _bytes.AsSpan(0, length);
    }
}
