using System.Diagnostics.CodeAnalysis;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Tovan.Protocol;

/// <summary>The JSON text of messages: the only form in which the HTTP API exchanges them.</summary>
public static class ProtoJson
{
    /// <summary>What the server sends in place of a message that has nothing set.</summary>
    private const string NoMessage = "null";

    private static readonly JsonParser Reader = new(new JsonParser.Settings(MessageLimits.MaxNesting).WithIgnoreUnknownFields(true));

    public static string Write(IMessage message)
    {
        try
        {
            return JsonFormatter.Default.Format(message);
        }
        catch (ArgumentException)
        {
            // A text was cut in the middle of a character, as a nickname limited to 16 code units can be.
            // The binary form replaces the half with U+FFFD.
            return JsonFormatter.Default.Format(message.Descriptor.Parser.ParseFrom(message.ToByteArray()));
        }
    }

    /// <summary>
    /// Reads text from outside; an empty text and "null" are the empty message. Unreadable text, and text beyond the
    /// limits, gives an error and no exception.
    /// </summary>
    public static bool TryRead<T>(string? text, [NotNullWhen(true)] out T? message, [NotNullWhen(false)] out string? error)
        where T : class, IMessage<T>, new()
    {
        message = null;
        error = text is null ? null : MessageLimits.Refuse(text, new T().Descriptor);
        return error is null && TryReadOwn(text, out message, out error);
    }

    /// <summary>Reads what the program itself has stored, however much that has become.</summary>
    public static bool TryReadOwn<T>(string? text, [NotNullWhen(true)] out T? message, [NotNullWhen(false)] out string? error)
        where T : class, IMessage<T>, new()
    {
        message = new T();
        error = null;
        if (string.IsNullOrEmpty(text) || text == NoMessage)
        {
            return true;
        }

        MessageDescriptor type = message.Descriptor;
        message = null;
        try
        {
            message = Reader.Parse<T>(text);
            return true;
        }
        catch (IOException unreadable)
        {
            error = $"{type.FullName}: {unreadable.Message}";
            return false;
        }
    }
}
