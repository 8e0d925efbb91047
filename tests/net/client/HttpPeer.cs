using System.Collections.Specialized;
using System.Net;
using System.Text;
using System.Web;
using Tovan.Tests;

namespace Tovan.Network.Tests;

/// <summary>Answers HTTP calls with the texts it is given, one after the other; none stands for a server that fails.</summary>
internal sealed class HttpPeer : IDisposable
{
    private readonly HttpListener _listener;

    public HttpPeer(params string?[] answers)
    {
        (_listener, Address) = WebStand.Open();
        new Thread(() => Serve(answers)) { IsBackground = true }.Start();
    }

    public string Address { get; }

    /// <summary>The bodies of all calls so far, as they came.</summary>
    public List<string> Forms { get; } = [];

    /// <summary>Method, path and query of all calls so far.</summary>
    public List<string> Targets { get; } = [];

    public NameValueCollection LastForm => HttpUtility.ParseQueryString(Forms[^1]);

    public void Dispose() => _listener.Close();

    private void Serve(string?[] answers)
    {
        try
        {
            foreach (string? answer in answers)
            {
                HttpListenerContext call = _listener.GetContext();
                Targets.Add($"{call.Request.HttpMethod} {call.Request.RawUrl}");
                Forms.Add(new StreamReader(call.Request.InputStream).ReadToEnd());
                call.Response.StatusCode = answer is null ? 503 : 200;
                call.Response.Close(Encoding.UTF8.GetBytes(answer ?? ""), willBlock: true);
            }
        }
        catch (Exception error) when (error is HttpListenerException or InvalidOperationException)
        {
            // The test is over.
        }
    }
}
