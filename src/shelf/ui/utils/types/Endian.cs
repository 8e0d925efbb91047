/*
 * Swaps the byte order through BinaryPrimitives: 0x1234 becomes 0x3412, and a second call gives
 * the first value back.
 */
using System.Buffers.Binary;

namespace QaviFramework;

/// <summary>Turns the order of bytes round.</summary>
public static class Endian
{
    public static ushort ReverseBytes(ushort value) => BinaryPrimitives.ReverseEndianness(value);

    public static uint ReverseBytes(uint value) => BinaryPrimitives.ReverseEndianness(value);

    public static ulong ReverseBytes(ulong value) => BinaryPrimitives.ReverseEndianness(value);
}
