using System.Buffers;
using System.Net.Sockets;
using Google.Protobuf;
using Head;
using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>The server's end of one client's connection.</summary>
internal sealed class Peer(Socket socket)
{
    /// <summary>A client that reads nothing while this much waits for it is cut off.</summary>
    private const int MaxWaitingBytes = 4 * PacketFrame.MaxLength;

    private readonly Lock _sending = new();
    private ArrayBufferWriter<byte> _waiting = new();
    private ArrayBufferWriter<byte> _leaving = new();
    private bool _isSending;

    /// <summary>The player, once the connection is bound; 0 before.</summary>
    public int Uid { get; set; }

    /// <summary>When the client last asked for anything. One that hangs keeps its connection.</summary>
    public long HeardMs { get; set; } = World.NowMs;

    /// <summary>On the match server: the match that the connection was bound to.</summary>
    public LiveMatch? Match { get; set; }

    /// <summary>The process at the other end.</summary>
    public int Program { get; } = Caller.Of(socket).Process;

    public void Reply(ReqHead request, int code, string text, IMessage? body) => Send(
        new RspHead { Uid = request.Uid, Command = request.Command, Type = request.Type, Seq = request.Seq, Rid = request.Rid, Gid = request.Gid, Code = code, Desc = text },
        body);

    public void Push(PushFrame frame, IMessage body) =>
        Send(new RspHead { Uid = Uid, Command = frame.Command, Type = frame.Type, Code = ReplyCodes.Success }, body);

    /// <summary>Safe to call again. The server then hears that the connection is gone.</summary>
    public void Close() => socket.Dispose();

    private void Send(RspHead head, IMessage? body)
    {
        byte[] headBytes = head.ToByteArray();
        byte[] bodyBytes = body?.ToByteArray() ?? [];
        int length = PacketFrame.Measure(headBytes.Length, bodyBytes.Length);
        lock (_sending)
        {
            if (_waiting.WrittenCount + length > MaxWaitingBytes)
            {
                Close();
                return;
            }

            PacketFrame.Write(_waiting.GetSpan(length), headBytes, bodyBytes);
            _waiting.Advance(length);
            if (_isSending)
            {
                return;
            }

            _isSending = true;
        }

        // Whoever sends holds the world: leave at once, and let the frames that follow join this one. Nor must sending wait for the sender's own thread.
        _ = Task.Run(SendWaitingAsync);
    }

    private async Task SendWaitingAsync()
    {
        try
        {
            while (TakeWaiting())
            {
                ReadOnlyMemory<byte> rest = _leaving.WrittenMemory;
                while (rest.Length > 0)
                {
                    rest = rest[await socket.SendAsync(rest).ConfigureAwait(false)..];
                }
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The receiving side notices too and cleans up. Nothing is sent any more, since _isSending stays set.
            Close();
        }
    }

    private bool TakeWaiting()
    {
        lock (_sending)
        {
            _leaving.ResetWrittenCount();
            (_waiting, _leaving) = (_leaving, _waiting);
            _isSending = _leaving.WrittenCount > 0;
            return _isSending;
        }
    }
}
