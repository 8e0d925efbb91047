using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.Network;

/// <summary>One attempt to reach a server and the connection that comes of it, with two threads that live no longer.</summary>
internal sealed class TcpLink
{
    /// <summary>Between two looks whether the main thread has caught up.</summary>
    private const int BusyMs = 5;

    private const string ConnectedText = "connect server success";
    private const string NotConnectedText = "connect server fail!";
    private const string ClosedByServerText = "the server closed the connection";
    private const string BrokenFrameText = "the server sent what is no packet";

    private readonly string _host;
    private readonly int _port;
    private readonly int _connectTimeoutMs;
    private readonly PacketQueue _received;
    private readonly CancellationTokenSource _closing = new();
    private readonly Thread _thread;
    private TcpLink? _previous;

    // Guards all below; the threads wait on it and are woken by every change.
    private readonly object _gate = new();
    private readonly Queue<ConnectionEvent> _events = new();
    private Queue<PackData> _outgoing = new();
    private bool _isOpen;
    private bool _isClosed;

    /// <param name="received">Outlives the link: what came before a failure still counts.</param>
    /// <param name="previous">Closed already. Its last packets must be queued before ours.</param>
    public TcpLink(string host, int port, int connectTimeoutMs, PacketQueue received, TcpLink? previous)
    {
        _host = host;
        _port = port;
        _connectTimeoutMs = connectTimeoutMs;
        _received = received;
        _previous = previous;
        _thread = new Thread(Run) { IsBackground = true, Name = $"Receive {port}" };
        _thread.Start();
    }

    /// <summary>The link releases the packet: once it is sent, or at once when it is not open.</summary>
    public void Send(PackData packet)
    {
        lock (_gate)
        {
            if (_isOpen && !_isClosed)
            {
                _outgoing.Enqueue(packet);
                Monitor.PulseAll(_gate);
                return;
            }
        }

        packet.Release();
    }

    /// <summary>An event shows when all that came before it has been taken: a reply counts even if the server went away right after it.</summary>
    public bool TryGetEvent(out ConnectionEvent connectionEvent)
    {
        lock (_gate)
        {
            connectionEvent = default;
            return _events.Count > 0 && _received.IsEmpty && _events.TryDequeue(out connectionEvent);
        }
    }

    /// <summary>Ends the threads soon, without waiting for them. Nothing is reported any more.</summary>
    public void Close() => Close(null);

    private void Close(string? error)
    {
        lock (_gate)
        {
            if (error is null)
            {
                _events.Clear();
            }
            else if (!_isClosed)
            {
                _events.Enqueue(new ConnectionEvent(ConnectionEventType.OnError, error));
            }

            _isClosed = true;
            while (_outgoing.TryDequeue(out PackData? unsent))
            {
                unsent.Release();
            }

            Monitor.PulseAll(_gate);
        }

        _closing.Cancel();
    }

    private void Run()
    {
        _previous?._thread.Join();
        _previous = null;
        try
        {
            using Socket socket = Connect();
            using CancellationTokenRegistration wake = _closing.Token.Register(() => ShutDown(socket));
            Thread sender = new(() => SendAll(socket)) { IsBackground = true, Name = $"Send {_port}" };
            if (TryOpen())
            {
                sender.Start();
                ReceiveAll(socket);
                sender.Join();
            }
        }
        catch (OperationCanceledException)
        {
            // Closed while connecting: nobody waits for the outcome.
        }
        catch (Exception error) when (error is SocketException or FormatException or ArgumentException)
        {
            Close(error.Message);
        }
    }

    private Socket Connect()
    {
        long start = Stopwatch.GetTimestamp();
        IPEndPoint server = new(NetworkHelper.ConvertIpAddress(_host), _port);
        using CancellationTokenSource limit = CancellationTokenSource.CreateLinkedTokenSource(_closing.Token);
        limit.CancelAfter(_connectTimeoutMs);
        try
        {
            return PrivateLines.ConnectAsync(server, limit.Token).GetAwaiter().GetResult();
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException)
        {
            // A refusal counts like silence, so that a server on its way up is not stormed.
            WaitWhileWanted(_connectTimeoutMs - (int)Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            _closing.Token.ThrowIfCancellationRequested();
            throw new SocketException((int)SocketError.TimedOut, NotConnectedText);
        }
    }

    private void WaitWhileWanted(int milliseconds)
    {
        long end = Environment.TickCount64 + milliseconds;
        lock (_gate)
        {
            while (!_isClosed && end > Environment.TickCount64)
            {
                Monitor.Wait(_gate, (int)Math.Max(1, end - Environment.TickCount64));
            }
        }
    }

    private bool TryOpen()
    {
        lock (_gate)
        {
            if (_isClosed)
            {
                return false;
            }

            _isOpen = true;
            _events.Enqueue(new ConnectionEvent(ConnectionEventType.OnOpen, ConnectedText));
            return true;
        }
    }

    private void ReceiveAll(Socket socket)
    {
        DataParser parser = new();
        try
        {
            while (true)
            {
                int count = socket.Receive(parser.GetRoom());
                if (count == 0)
                {
                    Close(ClosedByServerText);
                    return;
                }

                parser.Advance(count);
                FrameState state;
                while ((state = parser.Take(out PackData? packet)) == FrameState.Whole)
                {
                    _received.Enqueue(packet!);
                }

                while (_received.IsFull && !_closing.IsCancellationRequested)
                {
                    // Nothing is read meanwhile, so the system's own buffers hold the server back.
                    WaitWhileWanted(BusyMs);
                }

                if (state == FrameState.Broken)
                {
                    Close(BrokenFrameText);
                    return;
                }
            }
        }
        catch (SocketException error)
        {
            Close(error.Message);
        }
    }

    private void SendAll(Socket socket)
    {
        Queue<PackData> packets = new();
        byte[] frames = new byte[4096];
        try
        {
            while (TakeOutgoing(ref packets))
            {
                // SPEED: whatever has gathered meanwhile leaves in one call of the system.
                int length = 0;
                while (packets.TryDequeue(out PackData? packet))
                {
                    int end = length + PacketFrame.Measure(packet.head.Length, packet.body.Length);
                    if (end > frames.Length)
                    {
                        Array.Resize(ref frames, Math.Max(end, frames.Length * 2));
                    }

                    length += PacketFrame.Write(frames.AsSpan(length), packet.head.Span, packet.body.Span);
                    packet.Release();
                }

                for (int sent = 0; sent < length;)
                {
                    sent += socket.Send(frames.AsSpan(sent, length - sent));
                }
            }
        }
        catch (SocketException)
        {
            // The other thread reads what the server still had to say, and then reports the end.
            ShutDown(socket);
        }
    }

    /// <summary>Waits for packets and swaps the empty queue for the full one. False once the link is closed.</summary>
    private bool TakeOutgoing(ref Queue<PackData> packets)
    {
        lock (_gate)
        {
            while (_outgoing.Count == 0 && !_isClosed)
            {
                Monitor.Wait(_gate);
            }

            (packets, _outgoing) = (_outgoing, packets);
            return !_isClosed;
        }
    }

    private static void ShutDown(Socket socket)
    {
        try
        {
            // Unlike a close, this wakes both threads out of their calls on every system.
            socket.Shutdown(SocketShutdown.Both);
        }
        catch (SocketException)
        {
            // The other side was faster.
        }
    }
}
