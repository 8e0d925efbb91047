using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Head;
using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>Listens on a private line, reads frames and has them answered, each connection's in their order.</summary>
internal sealed class SocketServer : IDisposable
{
    private const int FirstBufferLength = 16 * 1024;

    /// <summary>Bytes. No client has more to say at once, and what one says, others may have to hear.</summary>
    private const int LongestRequest = 64 * 1024;

    private readonly Socket _listener;
    private readonly SocketHandlers _handlers;
    private readonly World _world;
    private readonly Action<Peer> _lost;
    private readonly HashSet<Peer> _peers = [];
    private bool _isClosed;

    /// <param name="lost">Hears of every connection that ended, within the world's gate.</param>
    public SocketServer(int port, SocketHandlers handlers, World world, Action<Peer> lost)
    {
        _handlers = handlers;
        _world = world;
        _lost = lost;
        (_listener, Address) = PrivateLines.Listen(port);
        _ = PrivateLines.AcceptAsync(_listener, Serve);
    }

    public IPEndPoint Address { get; }

    public void Dispose()
    {
        Peer[] peers;
        lock (_peers)
        {
            _isClosed = true;
            peers = [.. _peers];
        }

        _listener.Dispose();
        foreach (Peer peer in peers)
        {
            peer.Close();
        }
    }

    private void Serve(Socket socket)
    {
        Peer peer = new(socket);
        lock (_peers)
        {
            _peers.Add(peer);
            if (_isClosed)
            {
                peer.Close();
            }
        }

        _ = Task.Run(() => ServeAsync(socket, peer));
        _ = CloseStrangerAsync(peer);
    }

    /// <summary>A connection is for a player, and clients name him at once.</summary>
    private async Task CloseStrangerAsync(Peer peer)
    {
        await Task.Delay(_world.Options.Patience).ConfigureAwait(false);
        if (peer.Uid == 0)
        {
            peer.Close();
        }
    }

    private async Task ServeAsync(Socket socket, Peer peer)
    {
        try
        {
            byte[] buffer = new byte[FirstBufferLength];
            int filled = 0;
            while (await socket.ReceiveAsync(buffer.AsMemory(filled)).ConfigureAwait(false) is > 0 and int received)
            {
                filled += received;
                int used = AnswerAll(peer, buffer.AsSpan(0, filled));
                if (used < 0)
                {
                    break;
                }

                filled -= used;
                buffer.AsSpan(used, filled).CopyTo(buffer);
                if (filled == buffer.Length)
                {
                    // A frame's length is checked before its content is waited for, so this ends.
                    Array.Resize(ref buffer, 2 * buffer.Length);
                }
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The client is gone, which is how most connections end.
        }
        finally
        {
            peer.Close();
            lock (_peers)
            {
                _peers.Remove(peer);
            }

            lock (_world.Gate)
            {
                _lost(peer);
            }
        }
    }

    /// <summary>Gives the number of bytes that need not be kept; below 0 when they make no sense.</summary>
    private int AnswerAll(Peer peer, ReadOnlySpan<byte> received)
    {
        int used = 0;
        while (true)
        {
            if (received.Length - used >= sizeof(int) && BinaryPrimitives.ReadInt32LittleEndian(received[used..]) > LongestRequest)
            {
                return -1;
            }

            switch (PacketFrame.Read(received[used..], out ReadOnlySpan<byte> head, out ReadOnlySpan<byte> body, out int length))
            {
                case FrameState.Partial:
                    return used;
                case FrameState.Whole when ProtoBinary.TryRead(head, out ReqHead? request, out _):
                    Answer(peer, request, body);
                    used += length;
                    break;
                default:
                    return -1;
            }
        }
    }

    private void Answer(Peer peer, ReqHead head, ReadOnlySpan<byte> body)
    {
        try
        {
            lock (_world.Gate)
            {
                bool opens = head.Command == SessionOperations.Bind.Command && head.Type == SessionOperations.Bind.Type;
                if (!opens && (peer.Uid == 0 || head.Uid != peer.Uid))
                {
                    throw new Refusal(Refusal.NotSignedIn, "This connection is not bound to that player.");
                }

                peer.HeardMs = World.NowMs;
                if (_handlers.Answer(peer, head, body) is { } reply)
                {
                    peer.Reply(head, ReplyCodes.Success, "", reply);
                }
            }
        }
        catch (Refusal refusal)
        {
            peer.Reply(head, refusal.Code, refusal.Message, refusal.Reply);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            peer.Reply(head, Refusal.ServerError, "Refusal.Failed", null);
        }
    }
}
