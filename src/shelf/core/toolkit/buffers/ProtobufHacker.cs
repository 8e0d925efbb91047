using Google.Protobuf;

namespace SceneToolkit;

/// <summary>Fills a byte field of an outgoing message.</summary>
public static class ProtobufHacker
{
    /// <summary>Puts a new byte string in place of the old one: other messages may share the old one's bytes.</summary>
    public static void UnSafeCopyTo(ref ByteString target, in ArraySegment<byte> source) => target = ByteString.CopyFrom(source);
}
