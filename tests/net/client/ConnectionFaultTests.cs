using System.Diagnostics;
using System.Net.Sockets;
using Head;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Network.Tests;

/// <summary>Whatever goes wrong with a server, each request ends once, and the next one finds a working connection.</summary>
public class ConnectionFaultTests
{
    private const int None = ReplyCodes.TimedOut;

    /// <summary>What the server does with one request, and the code that the player's side sees.</summary>
    private static readonly Dictionary<string, Fault> s_faults = new()
    {
        ["the server goes away"] = new(None, static (client, _) => client.Close()),
        ["half a frame, then nothing more"] = new(None, static (client, head) =>
        {
            client.Send(ReplyTo(head).AsSpan(0, 9));
            client.Close();
        }),
        ["a frame of 2 GB"] = new(None, static (client, _) => client.Send([0xFF, 0xFF, 0xFF, 0x7F])),
        ["a frame shorter than nothing"] = new(None, static (client, _) => client.Send([0xFE, 0xFF, 0xFF, 0xFF])),
        ["a reply that never comes"] = new(None, static (_, _) => { }, TakesTime: true),
        ["a refusal"] = new(507, static (client, head) => TestPeer.Reply(client, head, code: 507, desc: "no")),
        ["a reply in drops"] = new(200, static (client, head) =>
        {
            foreach (byte drop in ReplyTo(head))
            {
                client.Send([drop]);
            }
        }),
        ["a push that does not parse"] = new(200, static (client, head) =>
        {
            client.Send(FrameOf(new RspHead { Command = PushFrames.Match.Command, Type = PushFrames.Match.Type }, [0x0A, 0xFF]));
            client.Send(FrameOf(null, [1, 2, 3]));
            TestPeer.Reply(client, head);
        }),
        ["a reply that does not parse"] = new(500, static (client, head) =>
            client.Send(FrameOf(new RspHead { Command = head.Command, Type = head.Type, Seq = head.Seq, Code = 200 }, [0x0A, 0xFF]))),
        ["a reply, then the end"] = new(200, static (client, head) =>
        {
            TestPeer.Reply(client, head);
            client.Close();
        }, Ends: true),
        ["the same reply twice"] = new(200, static (client, head) =>
        {
            TestPeer.Reply(client, head);
            TestPeer.Reply(client, head);
        }),
    };

    public static TheoryData<string> Faults => [.. s_faults.Keys];

    [Theory]
    [MemberData(nameof(Faults))]
    public void A_request_ends_once_and_the_connection_recovers(string name)
    {
        Fault fault = s_faults[name];
        using TestPeer peer = new();
        PlainConnection connection = new();
        connection.Open(peer);

        peer.OnRequest = (client, head, _) => fault.Act(client, head);
        List<int> codes = [];
        connection.Ask(MatchOperations.Duel, new DuelReq(), reply => codes.Add(reply.Code));
        if (fault.TakesTime)
        {
            connection.Until(() => !peer.Requests.IsEmpty, "the request to arrive");
            connection.Update(2.9f);
            Assert.Empty(codes);
            connection.Update(0.2f);
        }

        connection.Until(() => codes.Count > 0, "the end of the request");
        if (fault.Ends)
        {
            // The answer comes first: what is asked before the end is noticed would end with it.
            connection.Until(() => !connection.IsConnected(), "the end of the connection");
        }

        peer.OnRequest = static (client, head, _) => TestPeer.Reply(client, head);
        connection.Reopen();
        bool? answered = null;
        connection.Ask(MatchOperations.Duel, new DuelReq(), reply => answered = reply.Success);
        connection.Until(() => answered is not null, "the next reply");
        connection.CloseConnect();

        Assert.Equal([fault.Code], codes);
        Assert.True(answered);
    }

    [Fact]
    public void A_reply_after_its_time_out_changes_nothing()
    {
        using TestPeer peer = new();
        PlainConnection connection = new();
        connection.Open(peer);
        using ManualResetEventSlim late = new();
        peer.OnRequest = (client, head, _) =>
        {
            late.Wait();
            TestPeer.Reply(client, head);
        };

        List<string> ends = [];
        connection.Ask(MatchOperations.Duel, new DuelReq(), reply => ends.Add($"first {reply.Code}"));
        connection.Update(3.1f);
        connection.Ask(MatchOperations.Duel, new DuelReq(), reply => ends.Add($"second {reply.Code}"));
        late.Set();
        connection.Until(() => ends.Count == 2, "the second reply");

        Assert.Equal(["first 408", "second 200"], ends);
        connection.CloseConnect();
    }

    [Fact]
    public void A_long_frame_makes_no_reply_late()
    {
        using TestPeer peer = new();
        PlainConnection connection = new();
        connection.Open(peer);
        int code = 0;

        // Nothing tells that the reply has arrived before an update takes it, so a busy machine gets ever more time.
        for (int waitMs = 50; code != 200 && waitMs < 10_000; waitMs *= 2)
        {
            connection.Ask(MatchOperations.Duel, new DuelReq(), reply => code = reply.Code);
            Thread.Sleep(waitMs);
            connection.Update(4);
        }

        Assert.Equal(200, code);
        connection.CloseConnect();
    }

    [Fact]
    public void A_callback_may_close_the_connection()
    {
        using TestPeer peer = new();
        PlainConnection connection = new();
        connection.Open(peer);

        List<string> ends = [];
        peer.OnRequest = static (client, head, _) => TestPeer.Reply(client, head);
        connection.Ask(MatchOperations.Duel, new DuelReq(), reply =>
        {
            ends.Add($"first {reply.Code}");
            connection.CloseConnect();
        });
        connection.Ask(MatchOperations.Duel, new DuelReq(), reply => ends.Add($"second {reply.Code}"));
        connection.Until(() => ends.Count == 2, "both ends");
        Assert.Equal(["first 200", "second 408"], ends);

        // The same out of a time-out, with others due in the same moment.
        connection.Open(peer);
        peer.OnRequest = static (_, _, _) => { };
        ends.Clear();
        for (int i = 0; i < 3; i++)
        {
            connection.Ask(MatchOperations.Duel, new DuelReq(), reply =>
            {
                ends.Add($"{reply.Code}");
                connection.CloseConnect();
            });
        }

        connection.Update(3.1f);
        Assert.Equal(["408", "408", "408"], ends);
        Assert.False(connection.IsValid());
    }

    [Fact]
    public void A_listener_that_fails_costs_no_request_its_end()
    {
        using TestPeer peer = new();
        PlainConnection connection = new();
        connection.Open(peer);
        peer.OnRequest = static (_, _, _) => { };
        static void Fail(int id, int code) => throw new InvalidOperationException("A listener's fault");
        Kernel.Event.AddListener(EventName.GameConnectionRsp, Fail);
        int ends = 0;
        for (int i = 0; i < 3; i++)
        {
            connection.Ask(MatchOperations.Duel, new DuelReq(), _ => ends++);
        }

        connection.CloseConnect();
        Kernel.Event.RemoveListener(EventName.GameConnectionRsp, Fail);
        Assert.Equal(3, ends);
    }

    [Theory]
    [InlineData(0)]     // it waits for its next attempt
    [InlineData(1.1f)]  // the attempt is under way
    public void Whoever_leaves_the_game_while_it_reconnects_comes_back_connected(float secondsGone)
    {
        using TestPeer peer = new();
        PlainConnection connection = new();
        connection.Open(peer);
        connection.StartReconnect();
        connection.Update(secondsGone);
        connection.PauseConnect();
        connection.StartReconnect();
        connection.Reopen();
        connection.CloseConnect();
    }

    [Fact]
    public void A_hundred_reconnections_leave_nothing_behind()
    {
        using TestPeer peer = new();
        PlainConnection connection = new();
        connection.Open(peer);
        int threads = CountThreads();

        int ends = 0;
        for (int i = 0; i < 100; i++)
        {
            connection.Ask(MatchOperations.Duel, new DuelReq(), _ => ends++);
            connection.StartReconnect();
            connection.Reopen();
        }

        Assert.Equal(100, ends);
        connection.Until(() => CountThreads() < threads + 20, "the threads of 100 connections to end");

        // A client is connected before its server has accepted it.
        connection.Until(() => peer.ConnectionCount >= 101, "the server to see the last connection");
        Assert.Equal(101, peer.ConnectionCount);
        connection.CloseConnect();
    }

    [Fact]
    public void A_server_that_refuses_is_not_stormed()
    {
        // It has its port but does not listen yet.
        using Socket server = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        server.Bind(new System.Net.IPEndPoint(System.Net.IPAddress.Loopback, 0));
        TcpSocket socket = new("127.0.0.1", ((System.Net.IPEndPoint)server.LocalEndPoint!).Port, connectTimeoutMs: 200);

        Stopwatch watch = Stopwatch.StartNew();
        socket.Connect();
        ConnectionEvent outcome;
        while (!socket.TryGetEvent(out outcome))
        {
            Assert.True(watch.ElapsedMilliseconds < 120_000);
            Thread.Sleep(1);
        }

        Assert.Equal(new ConnectionEvent(ConnectionEventType.OnError, "connect server fail!"), outcome);
        Assert.True(watch.ElapsedMilliseconds >= 190);
    }

    private static int CountThreads()
    {
        using Process self = Process.GetCurrentProcess();
        return self.Threads.Count;
    }

    private static byte[] ReplyTo(ReqHead head) =>
        PacketFrame.Write(new RspHead { Command = head.Command, Type = head.Type, Seq = head.Seq, Code = ReplyCodes.Success }, new RspBody());

    /// <param name="head">None for bytes that are no head.</param>
    private static byte[] FrameOf(RspHead? head, byte[] body)
    {
        byte[] headBytes = head is null ? [0x0A, 0xFF] : Google.Protobuf.MessageExtensions.ToByteArray(head);
        byte[] frame = new byte[PacketFrame.Measure(headBytes.Length, body.Length)];
        PacketFrame.Write(frame, headBytes, body);
        return frame;
    }

    private sealed record Fault(int Code, Action<Socket, ReqHead> Act, bool TakesTime = false, bool Ends = false);
}
