using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Tovan.Protocol;

/// <summary>How big a message from outside may be. It is measured before anything is made of it.</summary>
public static class MessageLimits
{
    /// <summary>Bytes of a binary message, characters of a JSON text.</summary>
    public const int MaxLength = 4 * 1024 * 1024;

    /// <summary>Fields and list elements, those of the messages inside included.</summary>
    public const int MaxValues = 64 * 1024;

    /// <summary>Messages inside messages.</summary>
    public const int MaxNesting = 100;

    /// <summary>Why a binary message is refused; none when it keeps the limits.</summary>
    public static string? Refuse(ReadOnlySpan<byte> bytes, MessageDescriptor type)
    {
        if (bytes.Length > MaxLength) return TooLong(type);

        // SPEED: a value takes a byte at least, so only a long message can hold too many and is worth counting.
        return bytes.Length > MaxValues && CountValues(bytes, type, MaxNesting) > MaxValues ? TooManyValues(type) : null;
    }

    /// <summary>Why a JSON text is refused; none when it keeps the limits.</summary>
    public static string? Refuse(string json, MessageDescriptor type)
    {
        if (json.Length > MaxLength) return TooLong(type);
        return json.Length > MaxValues && json.AsSpan().Count(',') >= MaxValues ? TooManyValues(type) : null;
    }

    private static string TooLong(MessageDescriptor type) => $"{type.FullName} is longer than {MaxLength}";

    private static string TooManyValues(MessageDescriptor type) => $"{type.FullName} holds more than {MaxValues} values";

    /// <summary>Broken bytes and deeper nesting end the count: the parser refuses them anyway.</summary>
    private static int CountValues(ReadOnlySpan<byte> bytes, MessageDescriptor type, int nesting)
    {
        var count = 0;
        while (nesting > 0 && count <= MaxValues && TryReadVarint(ref bytes, out var tag))
        {
            count++;
            var length = 0ul;
            switch (WireFormat.GetTagWireType((uint)tag))
            {
                case WireFormat.WireType.Varint when !TryReadVarint(ref bytes, out _):
                case WireFormat.WireType.LengthDelimited when !TryReadVarint(ref bytes, out length):
                    return count;
                case WireFormat.WireType.Fixed64:
                    length = 8;
                    break;
                case WireFormat.WireType.Fixed32:
                    length = 4;
                    break;
            }

            if (length > (ulong)bytes.Length) return count;
            var content = bytes[..(int)length];
            bytes = bytes[(int)length..];

            var field = type.FindFieldByNumber(WireFormat.GetTagFieldNumber((uint)tag));
            if (field is null || content.IsEmpty) continue;
            if (field.FieldType == FieldType.Message) count += CountValues(content, field.MessageType, nesting - 1);
            else if (field.IsPacked) count += field.FieldType == FieldType.Double ? content.Length / 8 : CountVarints(content);
        }

        return count;
    }

    private static int CountVarints(ReadOnlySpan<byte> packed)
    {
        var count = 0;
        foreach (var part in packed)
            if (part < 0x80) count++;
        return count;
    }

    private static bool TryReadVarint(ref ReadOnlySpan<byte> bytes, out ulong value)
    {
        value = 0;
        for (var i = 0; i < bytes.Length && i < 10; i++)
        {
            value |= (ulong)(bytes[i] & 0x7F) << (7 * i);
            if (bytes[i] >= 0x80) continue;
            bytes = bytes[(i + 1)..];
            return true;
        }

        return false;
    }
}
