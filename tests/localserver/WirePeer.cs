/*
 * Plays one device against the local servers, over HTTP and over raw sockets. SignIn comes first,
 * because the Uid and Sid it stores go into later forms, and a Line copies the Uid when it opens.
 * Call builds a signed Form, sends it with Post and insists on success; tests that expect a
 * refusal use Form and Post themselves. OpenLobby and OpenMatch give a bound Line, which numbers
 * its requests and queues the other frames that arrive before a reply, so that Hear can find them
 * later.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Google.Protobuf;
using Head;
using Pb;
using Room;
using Shared;
using Tovan.Protocol;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.User;

namespace Tovan.LocalServer.Tests;

/// <summary>A client reduced to what it sends and hears, so that tests can also send what no client would.</summary>
internal sealed class WirePeer(LocalServers servers, string device) : IDisposable
{
    public const string Salt = "TestSalt0TestSalt0AB";

    public const string Key = "test key";

    /// <summary>
    /// Shared by all peers and therefore left alone by Dispose.
    /// </summary>
    public static readonly System.Net.Http.HttpClient Http = new(new SocketsHttpHandler { ConnectCallback = Engine.PrivateLines.ConnectAsync });

    private readonly List<Line> _lines = [];
    /// <summary>
    /// Counts the forms built and serves as their nonce: two forms differ in it, while one form
    /// posted twice repeats it.
    /// </summary>
    private int _calls;

    public int Uid { get; set; }

    public string Sid { get; set; } = "";

    public LoginGuestSc SignIn()
    {
        // On a first sign-in this form still carries uid 0 and an empty sid.
        LoginGuestSc reply = Call(HttpOperations.LoginGuest, new LoginGuestCs());
        (Uid, Sid) = (reply.UserInfo.UserBaseInfo.Uid, reply.Sid);
        return reply;
    }

    /// <summary>Asks the HTTP API and expects success.</summary>
    public TReply Call<TRequest, TReply>(HttpOperation<TRequest, TReply> operation, TRequest request)
        where TRequest : class, IMessage<TRequest>, new()
        where TReply : class, IMessage<TReply>, new()
    {
        (int code, string data) = Post(operation.Path, Form(ProtoJson.Write(request)));
        // Checked before the data is read, so a refusal shows up as its code and not as a parse
        // error.
        Assert.Equal(ReplyCodes.Success, code);
        Assert.True(ProtoJson.TryRead(data, out TReply? reply, out string? error), error);
        return reply;
    }

    /// <summary>The fields of a call of its own, which can be sent more than once.</summary>
    public List<KeyValuePair<string, string>> Form(string json, string salt = Salt, string key = Key, long? calledMs = null)
    {
        List<KeyValuePair<string, string>> form =
        [
            new("uid", $"{Uid}"), new("sid", Sid), new("lang", "en"), new("version", "12"), new("timestamp_ms", "5000"), new("platform", "Linux"), new("data", json),
        ];
        // The fields are signed in list order and before any URL encoding, as
        // `uid=7&sid=...&data=...&salt=...`. Moving a field above changes the signature.
        string signed = Join(form) + $"&salt={salt}";
        form.Add(new("sign", Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(signed)))));

        // The program's own fields stay as they were at its start.
        List<KeyValuePair<string, string>> program =
        [
            new("device_id", device), new("dictinct_id", "d"), new("lang", "ZH"), new("market", "direct"), new("millisecond", $"{calledMs ?? Engine.Clock.UtcNowMilliseconds}"),
            new("nonce", $"{++_calls}"), new("pkg_name", "game"), new("platform_type", "2"), new("sid", ""), new("uid", "0"),
            new("version_code", "12"), new("version_name", "1.0"),
        ];
        // Signed over the program's own list, so with `lang=ZH`, an empty sid and uid 0, whatever
        // the player's values are.
        string token = Convert.ToBase64String(HMACSHA1.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(Join(program))));
        // The signed `lang=ZH` is not sent; `en` goes out in its place. Since uid and sid stand in
        // both lists, the form holds each twice, the player's first.
        form.AddRange(program.Where(static field => field.Key != "lang"));
        form.Add(new("lang", "en"));
        form.Add(new("quorl_access_token", token));
        return form;
    }

    public (int Code, string Data) Post(string path, List<KeyValuePair<string, string>> form)
    {
        using HttpResponseMessage reply = Http.PostAsync(servers.HttpAddress + path, new FormUrlEncodedContent(form)).Result;
        // Refused calls are expected to answer 200 as well; the refusal is in the `code` field.
        Assert.Equal(HttpStatusCode.OK, reply.StatusCode);
        using JsonDocument json = JsonDocument.Parse(reply.Content.ReadAsStringAsync().Result);
        // GetRawText makes a string of its own, which outlives the JsonDocument disposed on
        // return.
        return (json.RootElement.GetProperty("code").GetInt32(), json.RootElement.GetProperty("data").GetRawText());
    }

    /// <summary>A lobby connection, bound to the player.</summary>
    public Line OpenLobby() => Open(servers.LobbyAddress, 0);

    /// <summary>A connection to the match, which the player has joined.</summary>
    public Line OpenMatch(int rid)
    {
        Line line = Open(servers.MatchAddress, rid);
        // Asked here so that the caller gets a line whose join has already succeeded.
        line.Ask(MatchOperations.JoinGame, new VantorraV2.JoinGameReq());
        return line;
    }

    /// <summary>The hall's road into free roam; gives the match.</summary>
    public int EnterFreeRoam(Line lobby)
    {
        int room = lobby.Ask(RoomOperations.CreateRoom, new CreateRoomReq { GameType = 1099, GameMode = 100003 }).Room.Rid;
        lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = room });
        lobby.Ask(RoomOperations.Match, new MatchReq());
        // The assignment may arrive before the reply to Match; AskRaw has then queued it, and Hear
        // looks there first.
        int match = lobby.Hear(RoomPushes.MatchAssignment).Rid;
        return lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = match }).Room.Rid;
    }

    public void Dispose() => _lines.ForEach(static line => line.Dispose());

    private static string Join(List<KeyValuePair<string, string>> fields) =>
        string.Join('&', fields.Select(static field => $"{field.Key}={field.Value}"));

    private Line Open(IPEndPoint address, int rid)
    {
        Line line = new(address, Uid, rid);
        // Listed before the bind, so that Dispose closes the socket even if the bind fails.
        _lines.Add(line);
        line.Ask(SessionOperations.Bind, new SessionBindReq());
        return line;
    }

    /// <summary>One socket, read in the order in which the frames come.</summary>
    internal sealed class Line : IDisposable
    {
        private readonly Socket _socket;
        private readonly int _uid;
        private readonly int _rid;
        /// <summary>
        /// Frames that came while AskRaw waited for another one, oldest first.
        /// </summary>
        private readonly Queue<(RspHead Head, byte[] Body)> _pushes = [];
        private byte[] _buffer = new byte[64 * 1024];
        /// <summary>
        /// Bytes at the front of the buffer that are received but not yet returned as a frame.
        /// </summary>
        private int _filled;
        private int _seq;

        public Line(IPEndPoint address, int uid, int rid)
        {
            (_uid, _rid) = (uid, rid);
            _socket = Engine.PrivateLines.ConnectAsync(address).Result;
            // Two minutes without a byte make Receive throw, so a silent server fails the test
            // instead of hanging it.
            _socket.ReceiveTimeout = 120_000;
        }

        public TReply Ask<TRequestBody, TReplyBody, TRequest, TReply>(SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation, TRequest request)
            where TRequestBody : class, IMessage<TRequestBody>, new()
            where TReplyBody : class, IMessage<TReplyBody>, new()
            where TRequest : class, IMessage<TRequest>
            where TReply : class, IMessage<TReply>
        {
            (RspHead head, byte[] bytes) = AskRaw(operation, operation.WrapRequest(request));
            // Compared as a pair, so a failure also shows the server's description.
            Assert.Equal((ReplyCodes.Success, ""), (head.Code, head.Desc));
            Assert.True(ProtoBinary.TryRead(bytes, out TReplyBody? body, out string? error), error);
            TReply? reply = operation.ReadReply(body);
            Assert.NotNull(reply);
            return reply;
        }

        public (RspHead Head, byte[] Body) AskRaw(SocketOperation operation, IMessage body)
        {
            Tell(operation, body);
            while (true)
            {
                (RspHead head, byte[] bytes) = Hear();
                // Tell has just raised `_seq`. After a bare Tell numbered 4 and an Ask numbered 5,
                // a late reply to 4 is queued like a push and 5 is returned.
                if (head.Seq == _seq)
                {
                    return (head, bytes);
                }

                _pushes.Enqueue((head, bytes));
            }
        }

        /// <summary>
        /// Sends without waiting for a reply. The first request on a line has number 1.
        /// </summary>
        public void Tell(SocketOperation operation, IMessage body) => Send(PacketFrame.Write(
            new ReqHead { Uid = _uid, Command = operation.Command, Type = operation.Type, Seq = ++_seq, Gid = _rid, Rid = _rid, GameType = 1099 }, body));

        /// <summary>
        /// Takes any bytes, so a test can send a frame that PacketFrame would not write.
        /// </summary>
        public void Send(byte[] bytes) => _socket.Send(bytes);

        /// <summary>The next event of this kind that the room service pushes; other pushes are passed over.</summary>
        public T Hear<T>(PushEvent<RoomPushBody, T> push) where T : class, IMessage<T> =>
            Hear(PushFrames.Room, bytes => push.Read(QuorvoPushBody.Parser.ParseFrom(bytes).Room));

        /// <summary>
        /// The event's body type picks the overload, and with it the frame kind and the parser.
        /// Room pushes are unwrapped from an outer body first; this one is parsed directly.
        /// </summary>
        public T Hear<T>(PushEvent<VantorraPushBody, T> push) where T : class, IMessage<T> =>
            Hear(PushFrames.LobbyApi, bytes => push.Read(VantorraPushBody.Parser.ParseFrom(bytes)));

        public T Hear<T>(PushEvent<Chat.ChatPushBody, T> push) where T : class, IMessage<T> =>
            Hear(PushFrames.Chat, bytes => push.Read(Chat.ChatPushBody.Parser.ParseFrom(bytes)));

        public T Hear<T>(PushEvent<PushBody, T> push) where T : class, IMessage<T> =>
            Hear(PushFrames.Match, bytes => push.Read(PushBody.Parser.ParseFrom(bytes)));

        /// <summary>What came unasked before the last reply and nobody has looked at.</summary>
        public IEnumerable<(RspHead Head, byte[] Body)> TakePushes()
        {
            // Runs as the caller enumerates: stopping early leaves the rest queued, and the socket
            // is not read.
            while (_pushes.TryDequeue(out (RspHead, byte[]) push))
            {
                yield return push;
            }
        }

        /// <param name="last">What is said before; the line may be cut while it is still being written.</param>
        public bool IsCutOff(byte[]? last = null)
        {
            try
            {
                Send(last ?? []);
                // Zero bytes mean the server closed the line. Anything else read here is lost to
                // Hear, so call this when nothing more is to be heard.
                return _socket.Receive(new byte[1024]) == 0;
            }
            catch (SocketException error)
            {
                // Other errors, such as the receive timeout, count as a line still open.
                return error.SocketErrorCode is SocketError.ConnectionReset or SocketError.Shutdown;
            }
        }

        public void Dispose() => _socket.Dispose();

        private T Hear<T>(PushFrame frame, Func<byte[], T?> read) where T : class
        {
            while (true)
            {
                (RspHead head, byte[] bytes) = _pushes.TryDequeue(out (RspHead, byte[]) earlier) ? earlier : Hear();
                // Frames that do not match are dropped, not queued again. If A came before B,
                // waiting for B first loses A.
                if (head.Command == frame.Command && head.Type == frame.Type && read(bytes) is { } pushed)
                {
                    return pushed;
                }
            }
        }

        public (RspHead Head, byte[] Body) Hear()
        {
            while (true)
            {
                // One receive may bring part of a frame or several, so the buffer is tried before
                // the socket is read.
                FrameState state = PacketFrame.Read(_buffer.AsSpan(0, _filled), out ReadOnlySpan<byte> head, out ReadOnlySpan<byte> body, out int length);
                Assert.NotEqual(FrameState.Broken, state);
                if (state == FrameState.Whole)
                {
                    (RspHead, byte[]) frame = (RspHead.Parser.ParseFrom(head), body.ToArray());
                    // With 100 bytes filled and a frame of 60, the 40 left over move from offset
                    // 60 to the front. Head and body must be copied out before this, as the move
                    // overwrites them.
                    _filled -= length;
                    _buffer.AsSpan(length, _filled).CopyTo(_buffer);
                    return frame;
                }

                // Receiving into an empty span would return 0 and look like a closed connection,
                // so a full buffer doubles, from 64 KiB to 128 KiB at first.
                if (_filled == _buffer.Length)
                {
                    Array.Resize(ref _buffer, 2 * _buffer.Length);
                }

                int received = _socket.Receive(_buffer.AsSpan(_filled));
                Assert.True(received > 0, "The server closed the connection.");
                _filled += received;
            }
        }
    }
}
