using System.Diagnostics.CodeAnalysis;
using Google.Protobuf;

namespace Tovan.Protocol;

/// <summary>Reads the binary form of messages, in which both sockets exchange them.</summary>
public static class ProtoBinary
{
    /// <summary>Reads bytes from outside. Broken ones, and those beyond the limits, give an error and no exception.</summary>
    public static bool TryRead<T>(ReadOnlySpan<byte> bytes, [NotNullWhen(true)] out T? message, [NotNullWhen(false)] out string? error)
        where T : class, IMessage<T>, new()
    {
        message = new T();
        if (TryMerge(bytes, message, out error))
        {
            return true;
        }

        message = null;
        return false;
    }

    /// <summary>Reads into an empty message whose type only the caller knows. After an error it may be filled in part: drop it.</summary>
    public static bool TryMerge(ReadOnlySpan<byte> bytes, IMessage message, [NotNullWhen(false)] out string? error)
    {
        error = MessageLimits.Refuse(bytes, message.Descriptor);
        if (error is not null)
        {
            return false;
        }

        try
        {
            message.MergeFrom(bytes);
            return true;
        }
        catch (InvalidProtocolBufferException broken)
        {
            error = $"{message.Descriptor.FullName}: {broken.Message}";
            return false;
        }
    }
}
