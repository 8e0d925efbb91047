/*
 * Pins the framing of packets in a byte stream. A frame is a little-endian length of what follows
 * it, then the head's length, the head, the body's length and the body. PacketFrame.Read answers
 * Partial when more bytes are needed, Whole with the frame's full length, or Broken when the
 * lengths can't be right.
 */
using System.Buffers.Binary;

namespace Tovan.Protocol.Tests;

public class PacketFrameTests
{
    [Fact]
    public void Frames_come_out_of_a_stream_as_they_went_in()
    {
        Span<byte> stream = stackalloc byte[100];
        var first = PacketFrame.Write(stream, [1, 2, 3], [4, 5]);
        var both = first + PacketFrame.Write(stream[first..], [6], []);

        // 0D is 13 = 4 + 3 + 4 + 2: the leading length leaves out its own four bytes, so the frame
        // takes 17.
        Assert.Equal("0D-00-00-00-03-00-00-00-01-02-03-02-00-00-00-04-05", BitConverter.ToString(stream[..first].ToArray()));
        // Each shorter prefix, the empty one included, must ask for more and not count as broken.
        for (var received = 0; received < first; received++)
        {
            Assert.Equal(FrameState.Partial, PacketFrame.Read(stream[..received], out _, out _, out _));
        }

        Assert.Equal(FrameState.Whole, PacketFrame.Read(stream[..both], out var head, out var body, out var length));
        Assert.Equal([1, 2, 3], head.ToArray());
        Assert.Equal([4, 5], body.ToArray());
        // The length covers the first frame only, although more bytes are there; the caller moves
        // on by it to reach the next frame.
        Assert.Equal(first, length);
        Assert.Equal(FrameState.Whole, PacketFrame.Read(stream[first..both], out head, out body, out _));
        Assert.Equal([6], head.ToArray());
        Assert.Empty(body.ToArray());
    }

    /// <summary>
    /// With head and body empty, the smallest valid rest is 8, the two lengths themselves. 12 with
    /// both at 0 leaves four bytes unclaimed. A huge or negative rest must be refused at once, not
    /// waited for as Partial.
    /// </summary>
    [Theory]
    [InlineData(int.MaxValue, 0, 0)]         // 2 GB
    [InlineData(-1, 0, 0)]
    [InlineData(7, 0, 0)]                    // no room for the two lengths inside
    [InlineData(8, 1, 0)]                    // a head longer than the frame
    [InlineData(8, -4, 0)]
    [InlineData(8, int.MinValue, 0)]
    [InlineData(8, 0, 1)]                    // a body longer than the frame
    [InlineData(12, 0, 0)]                   // bytes that belong to nothing
    [InlineData(12, 0, -1)]
    [InlineData(12, 0, int.MinValue)]
    public void Impossible_lengths_are_refused(int rest, int head, int body)
    {
        // 16 bytes hold the largest small row, 4 + 12, so a refusal there can't come from missing
        // bytes. The body length goes to offset 8, its place when the head is empty.
        var frame = new byte[16];
        BinaryPrimitives.WriteInt32LittleEndian(frame, rest);
        BinaryPrimitives.WriteInt32LittleEndian(frame.AsSpan(4), head);
        BinaryPrimitives.WriteInt32LittleEndian(frame.AsSpan(8), body);

        Assert.Equal(FrameState.Broken, PacketFrame.Read(frame, out _, out _, out _));
    }
}
