using System.Net.Http.Headers;
using System.Text;

namespace Tovan.Engine;

/// <summary>One HTTP call. It runs on its own; its end shows in a frame update, never inside <see cref="Send"/>.</summary>
public sealed class WebRequest
{
    // Peers on this machine are reached directly, whatever proxy the system names.
    private static readonly HttpClient s_local = MakeClient(useProxy: false);
    private static readonly HttpClient s_remote = MakeClient(useProxy: true);

    private readonly CancellationTokenSource _abort = new();
    private readonly GameTask _end = new();
    private readonly HttpMethod _method;
    private readonly byte[]? _body;
    private readonly string? _bodyType;
    private long _downloadedBytes;
    private bool _isSent;

    private WebRequest(HttpMethod method, string address, byte[]? body, string? bodyType)
    {
        _method = method;
        Address = address;
        _body = body;
        _bodyType = bodyType;
    }

    public string Address { get; }

    /// <summary>For the whole call.</summary>
    public double TimeoutSeconds { get; set; } = 2 * UsualStallSeconds;

    /// <summary>What the header of that name says; none without it.</summary>
    public string? Authorization { get; set; }

    /// <summary>How long no further byte may arrive.</summary>
    public double StallSeconds { get; set; } = UsualStallSeconds;

    /// <summary>For calls that say nothing else. Tests have more patience on a busy machine, or less.</summary>
    public static double UsualStallSeconds { get; set; } = 5;

    /// <summary>A longer answer fails the call.</summary>
    public long MaxBytes { get; set; } = 64 * 1024 * 1024;

    public bool IsDone => _end.IsDone;

    /// <summary>The answer came whole and with a status of success.</summary>
    public bool IsSuccess { get; private set; }

    /// <summary>0 until a status has come.</summary>
    public int Status { get; private set; }

    /// <summary>Why it failed; empty on success.</summary>
    public string Error { get; private set; } = "";

    public byte[] Data { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Data);

    public long DownloadedBytes => Interlocked.Read(ref _downloadedBytes);

    public static WebRequest Get(string address) => new(HttpMethod.Get, address, null, null);

    public static WebRequest Post(string address, WebForm form) =>
        new(HttpMethod.Post, address, form.Encode(), "application/x-www-form-urlencoded");

    public static WebRequest Post(string address, byte[] body, string bodyType) => new(HttpMethod.Post, address, body, bodyType);

    /// <summary>Sends the bytes as they are; without a type no such header goes out, as signed upload addresses want it.</summary>
    public static WebRequest Put(string address, byte[] body, string? bodyType = null) => new(HttpMethod.Put, address, body, bodyType);

    /// <summary>Starts the call. The task ends well whatever the outcome: look at <see cref="IsSuccess"/>.</summary>
    public GameTask Send()
    {
        if (!_isSent)
        {
            _isSent = true;
            BackgroundWork.Begin();
            Task.Run(Run);
        }

        return _end;
    }

    public GameTaskAwaiter GetAwaiter() => Send().GetAwaiter();

    /// <summary>Ends the call as failed, in a later frame. Nothing happens when it is over.</summary>
    public void Abort() => _abort.Cancel();

    private static HttpClient MakeClient(bool useProxy) =>
        new(new SocketsHttpHandler { UseProxy = useProxy, PooledConnectionLifetime = TimeSpan.FromMinutes(5), ConnectCallback = useProxy ? null : PrivateLines.ConnectAsync }) { Timeout = Timeout.InfiniteTimeSpan };

    private async Task Run()
    {
        int status = 0;
        byte[] data = [];
        string error = "";
        using CancellationTokenSource limit = CancellationTokenSource.CreateLinkedTokenSource(_abort.Token);
        limit.CancelAfter(TimeSpan.FromSeconds(TimeoutSeconds));
        using CancellationTokenSource stall = CancellationTokenSource.CreateLinkedTokenSource(limit.Token);
        try
        {
            if (!App.IsWebAddress(Address, out Uri? uri))
            {
                throw new HttpRequestException("Not a web address");
            }

            using HttpRequestMessage request = new(_method, uri);
            if (Authorization is not null)
            {
                // Unchecked: schemes of the caller's own are welcome, and the client refuses line breaks anyway.
                request.Headers.TryAddWithoutValidation("Authorization", Authorization);
            }

            if (_body is not null)
            {
                request.Content = new ByteArrayContent(_body);
                request.Content.Headers.ContentType = _bodyType is null ? null : new MediaTypeHeaderValue(_bodyType);
            }

            stall.CancelAfter(TimeSpan.FromSeconds(StallSeconds));
            HttpClient client = uri.IsLoopback ? s_local : s_remote;
            using HttpResponseMessage answer = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stall.Token).ConfigureAwait(false);
            status = (int)answer.StatusCode;
            data = await ReadBody(answer, stall).ConfigureAwait(false);
            error = answer.IsSuccessStatusCode ? "" : $"HTTP {status} {answer.ReasonPhrase}".TrimEnd();
        }
        catch (OperationCanceledException)
        {
            error = _abort.IsCancellationRequested ? "Request aborted" : "Request timeout";
        }
        catch (Exception fault)
        {
            error = fault.InnerException?.Message ?? fault.Message;
        }

        MainLoop.Post(() =>
        {
            Status = status;
            Data = data;
            Error = error;
            IsSuccess = error.Length == 0;
            _end.Complete();
        });
        BackgroundWork.End();
    }

    private async Task<byte[]> ReadBody(HttpResponseMessage answer, CancellationTokenSource stall)
    {
        using Stream body = await answer.Content.ReadAsStreamAsync(stall.Token).ConfigureAwait(false);
        using MemoryStream whole = new();
        byte[] part = new byte[16 * 1024];
        while (true)
        {
            stall.CancelAfter(TimeSpan.FromSeconds(StallSeconds));
            int count = await body.ReadAsync(part, stall.Token).ConfigureAwait(false);
            if (count == 0)
            {
                return whole.ToArray();
            }

            Interlocked.Add(ref _downloadedBytes, count);
            if (whole.Length + count > MaxBytes)
            {
                throw new HttpRequestException("The answer is too long");
            }

            whole.Write(part, 0, count);
        }
    }
}
