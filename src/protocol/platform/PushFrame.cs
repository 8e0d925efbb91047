using Google.Protobuf;

namespace Tovan.Protocol;

/// <summary>One kind of frame that a server sends unasked, told from replies by command and type of its head.</summary>
public sealed class PushFrame(int command, int type, MessageParser body)
{
    public int Command { get; } = command;

    public int Type { get; } = type;

    /// <summary>What the frame's body is.</summary>
    public MessageParser Body { get; } = body;
}
