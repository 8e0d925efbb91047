using System.Text;
using Tovan.Engine;

namespace Tovan.Network;

// Calls beyond the game's own API. A task that gives a text or bytes fails with the reason when none came.
public partial class HttpClient
{
    /// <summary>Asks for a JSON object. Gives its members; none when no such object came, however often it was tried.</summary>
    public async GameTask<Dictionary<string, string>?> HttpWebRequestGetAsync(
        string domain, string apiPath, IEnumerable<KeyValuePair<string, string>>? requestParams = null, int retryCount = 0)
    {
        string query = string.Join('&', (requestParams ?? []).Select(static pair => $"{Uri.EscapeDataString(pair.Key)}={Uri.EscapeDataString(pair.Value)}"));
        string address = domain + apiPath + (query == "" ? "" : "?" + query);
        WebRequest request = await Send(() => WebRequest.Get(address), retryCount);
        return request.IsSuccess ? DecodeResponse(request.Text) : null;
    }

    public async GameTask<string> HttpWebRequestGet(string url) => (await Fetch(WebRequest.Get(url))).Text;

    public async GameTask<byte[]> HttpWebRequestGetBin(string url) => (await Fetch(WebRequest.Get(url))).Data;

    /// <summary>Sends fields, and those that every call has.</summary>
    public GameTask<string> HttpWebRequestPost(string domain, string uri, IEnumerable<KeyValuePair<string, string>> fields) =>
        HttpWebRequestPostWithAuth(null, domain, uri, fields);

    /// <param name="auth">For the header that says who calls.</param>
    public async GameTask<string> HttpWebRequestPostWithAuth(string? auth, string domain, string uri, IEnumerable<KeyValuePair<string, string>> fields)
    {
        WebForm form = new();
        foreach ((string name, string value) in fields)
        {
            form.AddField(name, value);
        }

        WebRequest request = WebRequest.Post(domain + uri, AddCommonHttpField(form, Guid.NewGuid().ToString()));
        request.Authorization = auth;
        return (await Fetch(request)).Text;
    }

    public async GameTask<string> HttpWebRequestPostJson(string uri, string jsondata) =>
        (await Fetch(WebRequest.Post(uri, Encoding.UTF8.GetBytes(jsondata), "application/json"))).Text;

    /// <summary>Puts bytes into a store. True when it has nothing to say about them.</summary>
    public async GameTask<bool> HttpWebRequestPut(string url, byte[] data) => (await Fetch(WebRequest.Put(url, data, "multipart/form-data"))).Data.Length == 0;

    private static async GameTask<WebRequest> Fetch(WebRequest request)
    {
        await request;
        return request.IsSuccess ? request : throw new IOException(request.Error);
    }
}
