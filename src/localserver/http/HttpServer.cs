using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Google.Protobuf;
using Pb;
using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>Answers every path with a JSON object of code, message and data, as long as the call is signed.</summary>
internal sealed class HttpServer : IDisposable
{
    private const int PortTries = 20;

    /// <summary>Bytes of a form, in which most signs of its texts take three.</summary>
    private const int LongestRequest = 192 * 1024;

    private readonly HttpListener _listener;
    private readonly RepliedCalls _replied = new();
    private HttpHandlers _handlers = null!;
    private World _world = null!;

    /// <summary>Calls can come in from now on, and wait until somebody serves them.</summary>
    public HttpServer(int port) => (_listener, Address) = Listen(port);

    public string Address { get; }

    public void Serve(HttpHandlers handlers, World world)
    {
        _handlers = handlers;
        _world = world;
        _ = AcceptAsync();
    }

    public void Dispose() => _listener.Close();

    /// <param name="port">0 for any free one.</param>
    internal static (HttpListener Listener, string Address) Listen(int port)
    {
        for (int tries = 1; ; tries++)
        {
            string address = $"http://{IPAddress.Loopback}:{(port == 0 ? FreePort() : port)}";
            HttpListener listener = new();
            listener.Prefixes.Add(address + "/");
            try
            {
                listener.Start();
                return (listener, address);
            }
            catch (HttpListenerException) when (port == 0 && tries < PortTries)
            {
                // Somebody took the free port in the meantime.
            }
            catch (HttpListenerException error)
            {
                throw new IOException($"The local servers cannot listen on port {port}: {error.Message}", error);
            }
        }
    }

    /// <summary>This kind of listener cannot choose one itself.</summary>
    private static int FreePort()
    {
        using TcpListener probe = new(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    private async Task AcceptAsync()
    {
        while (_listener.IsListening)
        {
            try
            {
                HttpListenerContext context = await _listener.GetContextAsync().ConfigureAwait(false);
                _ = Task.Run(() => ServeAsync(context));
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                // Closed, or a client that went away; the loop's condition tells which.
            }
        }
    }

    private async Task ServeAsync(HttpListenerContext context)
    {
        try
        {
            if (!SocketOwners.IsOwn(context.Request.RemoteEndPoint, context.Request.LocalEndPoint))
            {
                // Unheard: what a stranger has begun to say is not waited for.
                context.Response.StatusCode = (int)HttpStatusCode.Forbidden;
                context.Response.Abort();
                return;
            }

            string path = context.Request.Url?.AbsolutePath ?? "";
            byte[] reply;
            if (path.StartsWith(ContentShelf.Path, StringComparison.Ordinal) || path.StartsWith(ContentShelf.Pages, StringComparison.Ordinal))
            {
                (HttpStatusCode status, reply) = FindContent(path);
                context.Response.StatusCode = (int)status;
            }
            else if (path.StartsWith(PictureShelf.Path, StringComparison.Ordinal))
            {
                byte[]? picture = await ReadBytesAsync(context.Request, PictureShelf.LongestFile).WaitAsync(_world.Options.Patience).ConfigureAwait(false);
                (HttpStatusCode status, reply) = picture is null
                    ? (HttpStatusCode.RequestEntityTooLarge, [])
                    : _world.Pictures.Answer(context.Request.HttpMethod, path, context.Request.QueryString["key"], picture);
                context.Response.StatusCode = (int)status;
            }
            else
            {
                reply = Answer(path, await ReadBodyAsync(context.Request).WaitAsync(_world.Options.Patience).ConfigureAwait(false), context.Request);
                context.Response.ContentType = "application/json; charset=utf-8";
            }

            context.Response.ContentLength64 = reply.Length;
            await context.Response.OutputStream.WriteAsync(reply).ConfigureAwait(false);
            context.Response.Close();
        }
        catch (TimeoutException)
        {
            // The rest of the call never came. This also ends the reading.
            context.Response.StatusCode = (int)HttpStatusCode.RequestTimeout;
            context.Response.Abort();
        }
        catch (Exception error) when (error is HttpListenerException or IOException or ObjectDisposedException or InvalidOperationException)
        {
            // The client did not wait. If it asks again, the reply is remembered.
            context.Response.Abort();
        }
    }

    private (HttpStatusCode Status, byte[] File) FindContent(string path)
    {
        try
        {
            return _world.Content.Find(Uri.UnescapeDataString(path)) is { } file ? (HttpStatusCode.OK, file) : (HttpStatusCode.NotFound, []);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error);
            return (HttpStatusCode.InternalServerError, []);
        }
    }

    /// <summary>None when it is too long.</summary>
    private static async Task<string?> ReadBodyAsync(HttpListenerRequest request) =>
        await ReadBytesAsync(request, LongestRequest).ConfigureAwait(false) is { } body ? Encoding.UTF8.GetString(body) : null;

    private static async Task<byte[]?> ReadBytesAsync(HttpListenerRequest request, int longest)
    {
        using MemoryStream body = new();
        byte[] buffer = ArrayPool<byte>.Shared.Rent(16 * 1024);
        try
        {
            while (await request.InputStream.ReadAsync(buffer).ConfigureAwait(false) is > 0 and int read)
            {
                if (body.Length + read > longest)
                {
                    return null;
                }

                body.Write(buffer, 0, read);
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }

        return body.ToArray();
    }

    private byte[] Answer(string path, string? body, HttpListenerRequest request)
    {
        if (body is null)
        {
            return Write(new Refusal(Refusal.BadRequest, "The request is too long.", ErrorCode.ParamError));
        }

        RequestForm form = RequestForm.Read(body);
        if (!form.IsSignedWith(_world.Options.SignSalt))
        {
            return Write(new Refusal(Refusal.Forbidden, "The request is not signed as it should be.", ErrorCode.SignError));
        }

        if (Math.Abs(World.DateMs - (long.TryParse(form["millisecond"], out long calledMs) ? calledMs : World.DateMs)) > RepliedCalls.KeptMs)
        {
            // Recorded: it would no longer be known as a call that was answered.
            return Write(new Refusal(Refusal.Forbidden, "This call is too old. Is the clock right?", ErrorCode.SignError));
        }

        // It takes some milliseconds to find out who calls, in which nobody else should wait.
        bool isNew = _handlers.Find(path)?.Access == HttpAccess.Game || (int.TryParse(form["uid"], out int uid) && uid > 0 && !_world.Sessions.KnowsProgramOf(uid));
        int program = isNew ? SocketOwners.Find(request.RemoteEndPoint, request.LocalEndPoint) : SocketOwners.Unknown;
        string? call = RepliedCalls.Identify(path, form);
        lock (_world.Gate)
        {
            byte[]? reply = _replied.Find(call);
            if (reply is null)
            {
                reply = Answer(path, form, program);
                _replied.Add(call, reply, World.NowMs);
            }

            return reply;
        }
    }

    private byte[] Answer(string path, RequestForm form, int program)
    {
        try
        {
            HttpHandlers.Route route = _handlers.Find(path) ?? throw new Refusal(Refusal.NotFound, "There is no such operation.");
            if (route.Access >= HttpAccess.Game && !form.HasTokenOf(_world.Options.SignKey))
            {
                throw new Refusal(Refusal.Forbidden, "The request is not signed as it should be.", ErrorCode.SignError);
            }

            Account? caller = FindCaller(form);
            if (route.Access == HttpAccess.Player && caller is null)
            {
                throw new Refusal(Refusal.NotSignedIn, "Please sign in again.", ErrorCode.SessionError);
            }

            if (caller is not null)
            {
                _world.Sessions.Recognise(caller.Extra.Uid, program);
                _world.Languages[caller.Extra.Uid] = form["lang"];
            }

            return Write(ReplyCodes.Success, "", route.Answer(new HttpCall(form, caller, program), form["data"]));
        }
        catch (Refusal refusal)
        {
            return Write(refusal);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return Write(new Refusal(Refusal.ServerError, "The server failed.", ErrorCode.ServerError));
        }
    }

    private Account? FindCaller(RequestForm form) =>
        int.TryParse(form["uid"], out int uid) && _world.Sessions.IsValid(uid, form["sid"]) ? _world.Accounts.Find(uid) : null;

    private static byte[] Write(Refusal refusal) => Write(refusal.Code, refusal.Message, new ErrorSc { ErrorCode = refusal.Error });

    private static byte[] Write(int code, string message, IMessage data)
    {
        ArrayBufferWriter<byte> bytes = new();
        using (Utf8JsonWriter writer = new(bytes))
        {
            writer.WriteStartObject();
            writer.WriteNumber("code", code);
            writer.WriteString("msg", message);
            writer.WritePropertyName("data");
            writer.WriteRawValue(ProtoJson.Write(data));
            writer.WriteEndObject();
        }

        return bytes.WrittenSpan.ToArray();
    }
}
