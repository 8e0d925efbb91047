using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Head;
using Tovan.Protocol;

namespace Tovan.Network.Tests;

/// <summary>A server that does to its clients whatever a test wants. It answers every request with an empty success unless told otherwise.</summary>
internal sealed class TestPeer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly ConcurrentStack<Socket> _clients = [];

    public TestPeer()
    {
        _listener.Start();
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        new Thread(AcceptAll) { IsBackground = true }.Start();
    }

    public int Port { get; }

    /// <summary>Runs on the client's thread here. What it sends is up to it; an exception closes the connection.</summary>
    public Action<Socket, ReqHead, byte[]> OnRequest { get; set; } = static (client, head, _) => Reply(client, head);

    public ConcurrentQueue<ReqHead> Requests { get; } = new();

    public int ConnectionCount => _clients.Count;

    public static void Reply(Socket client, ReqHead head, IMessage? body = null, int code = ReplyCodes.Success, string desc = "") =>
        client.Send(PacketFrame.Write(new RspHead { Command = head.Command, Type = head.Type, Seq = head.Seq, Code = code, Desc = desc }, body ?? new SessionRspBody()));

    public static void Push(Socket client, PushFrame frame, IMessage body) =>
        client.Send(PacketFrame.Write(new RspHead { Command = frame.Command, Type = frame.Type, Code = ReplyCodes.Success }, body));

    /// <summary>To the client that came last.</summary>
    public void Push(PushFrame frame, IMessage body) => Push(_clients.First(), frame, body);

    public void Dispose()
    {
        _listener.Stop();
        foreach (Socket client in _clients)
        {
            client.Dispose();
        }
    }

    private void AcceptAll()
    {
        try
        {
            while (true)
            {
                Socket client = _listener.AcceptSocket();
                _clients.Push(client);
                new Thread(() => Serve(client)) { IsBackground = true }.Start();
            }
        }
        catch (Exception error) when (error is SocketException or InvalidOperationException)
        {
            // The test is over.
        }
    }

    private void Serve(Socket client)
    {
        DataParser parser = new();
        try
        {
            int count;
            while ((count = client.Receive(parser.GetRoom())) > 0)
            {
                parser.Advance(count);
                while (parser.Take(out PackData? packet) == FrameState.Whole)
                {
                    ReqHead head = ReqHead.Parser.ParseFrom(packet!.head.Span);
                    byte[] body = packet.body.Span.ToArray();
                    packet.Release();

                    // A test that sees the request may change what happens to the next one, not to this.
                    Action<Socket, ReqHead, byte[]> act = OnRequest;
                    Requests.Enqueue(head);
                    act(client, head, body);
                }
            }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException or IOException)
        {
            // A rude end, by one side or the other.
        }

        client.Dispose();
    }
}
