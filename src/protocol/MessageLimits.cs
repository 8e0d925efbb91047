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
        if (bytes.Length > MaxLength)
        {
            return TooLong(type);
        }

        // SPEED: a value takes a byte at least, so only a long message can hold too many and is worth counting.
        return bytes.Length > MaxValues && CountValues(bytes, type, MaxNesting) > MaxValues ? TooManyValues(type) : null;
    }

    /// <summary>Why a JSON text is refused; none when it keeps the limits.</summary>
    public static string? Refuse(string json, MessageDescriptor type)
    {
        if (json.Length > MaxLength)
        {
            return TooLong(type);
        }

        return json.Length > MaxValues && json.AsSpan().Count(',') >= MaxValues ? TooManyValues(type) : null;
    }

    private static string TooLong(MessageDescriptor type) => $"{type.FullName} is longer than {MaxLength}";

    private static string TooManyValues(MessageDescriptor type) => $"{type.FullName} holds more than {MaxValues} values";

    /// <summary>Broken bytes and deeper nesting end the count: the parser refuses them anyway.</summary>
    private static int CountValues(ReadOnlySpan<byte> bytes, MessageDescriptor type, int nesting)
    {
        int count = 0;
        while (nesting > 0 && count <= MaxValues && TryReadVarint(ref bytes, out ulong tag))
        {
            count++;
            WireFormat.WireType wireType = WireFormat.GetTagWireType((uint)tag);
            ulong number = 0;
            if (wireType is WireFormat.WireType.Varint or WireFormat.WireType.LengthDelimited && !TryReadVarint(ref bytes, out number))
            {
                return count;
            }

            ulong length = wireType switch
            {
                WireFormat.WireType.LengthDelimited => number,
                WireFormat.WireType.Fixed64 => 8ul,
                WireFormat.WireType.Fixed32 => 4ul,
                _ => 0ul,
            };
            if (length > (ulong)bytes.Length)
            {
                return count;
            }

            if (wireType == WireFormat.WireType.LengthDelimited
                && type.FindFieldByNumber(WireFormat.GetTagFieldNumber((uint)tag)) is { } field)
            {
                count += CountInside(bytes[..(int)length], field, nesting);
            }

            bytes = bytes[(int)length..];
        }

        return count;
    }

    private static int CountInside(ReadOnlySpan<byte> content, FieldDescriptor field, int nesting) => field.FieldType switch
    {
        FieldType.String or FieldType.Bytes => 0,
        FieldType.Message => CountValues(content, field.MessageType, nesting - 1),
        FieldType.Double => content.Length / sizeof(double),
        _ => CountVarints(content),
    };

    private static int CountVarints(ReadOnlySpan<byte> packed)
    {
        int count = 0;
        foreach (byte part in packed)
        {
            if (part < 0x80)
            {
                count++;
            }
        }

        return count;
    }

    private static bool TryReadVarint(ref ReadOnlySpan<byte> bytes, out ulong value)
    {
        value = 0;
        for (int i = 0; i < bytes.Length && i < 10; i++)
        {
            value |= (ulong)(bytes[i] & 0x7F) << (7 * i);
            if (bytes[i] >= 0x80)
            {
                continue;
            }

            bytes = bytes[(i + 1)..];
            return true;
        }

        return false;
    }
}
