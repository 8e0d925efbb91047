using System.Buffers.Binary;
using Google.Protobuf;

namespace Tovan.Protocol;

/// <summary>How a message travels on both sockets: the length of all that follows, then head and body, each behind its length. Lengths are little-endian.</summary>
public static class PacketFrame
{
    /// <summary>Bytes of the whole frame. Whoever announces more is cut off before anything is stored for it.</summary>
    public const int MaxLength = MessageLimits.MaxLength + (64 * 1024);

    private const int LengthSize = sizeof(int);

    /// <summary>Bytes of the frame around a head and a body.</summary>
    public static int Measure(int headLength, int bodyLength) => (3 * LengthSize) + headLength + bodyLength;

    /// <summary>Fills the front of the target; gives the frame's length.</summary>
    public static int Write(Span<byte> target, ReadOnlySpan<byte> head, ReadOnlySpan<byte> body)
    {
        int length = Measure(head.Length, body.Length);
        BinaryPrimitives.WriteInt32LittleEndian(target, length - LengthSize);
        BinaryPrimitives.WriteInt32LittleEndian(target[LengthSize..], head.Length);
        head.CopyTo(target[(2 * LengthSize)..]);
        BinaryPrimitives.WriteInt32LittleEndian(target[((2 * LengthSize) + head.Length)..], body.Length);
        body.CopyTo(target[((3 * LengthSize) + head.Length)..]);
        return length;
    }

    public static byte[] Write(IMessage head, IMessage body)
    {
        byte[] frame = new byte[Measure(head.CalculateSize(), body.CalculateSize())];
        Write(frame, head.ToByteArray(), body.ToByteArray());
        return frame;
    }

    /// <summary>Looks at the front of what has been received. Head, body and the frame's length are given for a whole frame only.</summary>
    public static FrameState Read(ReadOnlySpan<byte> received, out ReadOnlySpan<byte> head, out ReadOnlySpan<byte> body, out int length)
    {
        head = body = default;
        length = 0;
        if (received.Length < LengthSize)
        {
            return FrameState.Partial;
        }

        int rest = BinaryPrimitives.ReadInt32LittleEndian(received);
        if (rest is < 2 * LengthSize or > MaxLength - LengthSize)
        {
            return FrameState.Broken;
        }

        if (received.Length < LengthSize + rest)
        {
            return FrameState.Partial;
        }

        int headLength = BinaryPrimitives.ReadInt32LittleEndian(received[LengthSize..]);
        if (headLength < 0 || headLength > rest - (2 * LengthSize))
        {
            return FrameState.Broken;
        }

        int bodyStart = (2 * LengthSize) + headLength;
        int bodyLength = BinaryPrimitives.ReadInt32LittleEndian(received[bodyStart..]);
        if (Measure(headLength, 0) + (long)bodyLength != LengthSize + rest)
        {
            return FrameState.Broken;
        }

        head = received.Slice(2 * LengthSize, headLength);
        body = received.Slice(bodyStart + LengthSize, bodyLength);
        length = LengthSize + rest;
        return FrameState.Whole;
    }
}
