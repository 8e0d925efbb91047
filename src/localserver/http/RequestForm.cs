using System.Security.Cryptography;
using System.Text;

namespace Tovan.LocalServer;

/// <summary>The fields of an HTTP call. Clients send some of them twice; the first ones count and are signed.</summary>
internal sealed class RequestForm
{
    private static readonly string[] SignedFields = ["uid", "sid", "lang", "version", "timestamp_ms", "platform", "data"];

    private readonly Dictionary<string, string> _fields = [];

    private RequestForm()
    {
    }

    public string this[string name] => _fields.GetValueOrDefault(name, "");

    public static RequestForm Read(string encoded)
    {
        var form = new RequestForm();
        foreach (string pair in encoded.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            int end = pair.IndexOf('=');
            form._fields.TryAdd(Decode(end < 0 ? pair : pair[..end]), end < 0 ? "" : Decode(pair[(end + 1)..]));
        }

        return form;
    }

    public bool IsSignedWith(string salt)
    {
        string signed = string.Join('&', SignedFields.Select(name => $"{name}={this[name]}")) + $"&salt={salt}";
        string expected = Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(signed)));
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(this["sign"]));
    }

    private static string Decode(string text) => Uri.UnescapeDataString(text.Replace('+', ' '));
}
