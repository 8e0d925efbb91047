namespace Tovan.Network;

/// <summary>The way to one server: the main thread queues packets and takes packets and events, and never waits for the network.</summary>
public sealed class TcpSocket(string host, int port, int connectTimeoutMs = 5000)
{
    private readonly PacketQueue _messages = new();
    private TcpLink? _link;

    /// <summary>Starts an attempt in place of the last one. Its outcome comes as an event.</summary>
    public void Connect()
    {
        CloseClient();
        _link = new TcpLink(host, port, connectTimeoutMs, _messages, _link);
    }

    public void CloseClient() => _link?.Close();

    /// <summary>The packet is released here, whether it is sent or, without an open connection, dropped.</summary>
    public void SendMsg(PackData packet)
    {
        if (_link is null)
        {
            packet.Release();
        }
        else
        {
            _link.Send(packet);
        }
    }

    /// <summary>The taker releases the packet.</summary>
    public bool TryGetMessage(out PackData packet) => _messages.TryDequeue(out packet);

    public bool TryGetEvent(out ConnectionEvent connectionEvent)
    {
        connectionEvent = default;
        return _link?.TryGetEvent(out connectionEvent) == true;
    }
}
