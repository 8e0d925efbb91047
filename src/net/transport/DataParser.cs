using Tovan.Protocol;

namespace Tovan.Network;

/// <summary>Cuts the received bytes of one connection into packets.</summary>
public sealed class DataParser
{
    private const int FirstCapacity = 4096;

    private byte[] _received = new byte[FirstCapacity];
    private int _read;
    private int _written;

    /// <summary>Where the next bytes go; never empty. <see cref="Advance"/> tells how many came.</summary>
    public Span<byte> GetRoom()
    {
        if (_read > 0)
        {
            _received.AsSpan(_read, _written - _read).CopyTo(_received);
            _written -= _read;
            _read = 0;
        }

        // It grows with what has really come, not with what a frame announces.
        if (_written == _received.Length)
        {
            Array.Resize(ref _received, _received.Length * 2);
        }

        return _received.AsSpan(_written);
    }

    public void Advance(int count) => _written += count;

    /// <summary>The next whole packet. Its taker releases it.</summary>
    public FrameState Take(out PackData? packet)
    {
        packet = null;
        FrameState state = PacketFrame.Read(_received.AsSpan(_read, _written - _read), out ReadOnlySpan<byte> head, out ReadOnlySpan<byte> body, out int length);
        if (state == FrameState.Whole)
        {
            packet = PackData.Get();
            packet.head.Write(head);
            packet.body.Write(body);
            _read += length;
        }

        return state;
    }
}
