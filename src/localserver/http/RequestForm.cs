using System.Security.Cryptography;
using System.Text;

namespace Tovan.LocalServer;

/// <summary>The fields of an HTTP call. Clients send some names twice: first the player's own, then those of the program.</summary>
internal sealed class RequestForm
{
    /// <summary>In the order in which they are signed.</summary>
    private static readonly string[] SignedFields = ["uid", "sid", "lang", "version", "timestamp_ms", "platform", "data"];

    private static readonly string[] TokenFields =
    [
        "device_id", "dictinct_id", "lang", "market", "millisecond", "nonce", "pkg_name", "platform_type", "sid", "uid", "version_code", "version_name",
    ];

    /// <summary>Clients make the program's fields before they know the player's language, and do not send that value.</summary>
    private const string StartLanguage = "ZH";

    private readonly Dictionary<string, string> _first = [];
    private readonly Dictionary<string, string> _last = [];

    private RequestForm()
    {
    }

    /// <summary>What is signed: of the program's fields that is the last. Whatever somebody has put before it counts for nothing.</summary>
    public string this[string name] => (TokenFields.Contains(name) && !SignedFields.Contains(name) ? _last : _first).GetValueOrDefault(name, "");

    public static RequestForm Read(string encoded)
    {
        RequestForm form = new();
        foreach (string pair in encoded.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            int end = pair.IndexOf('=');
            string name = Decode(end < 0 ? pair : pair[..end]);
            string value = end < 0 ? "" : Decode(pair[(end + 1)..]);
            form._first.TryAdd(name, value);
            form._last[name] = value;
        }

        return form;
    }

    /// <summary>Who calls and what for has not been changed on the way.</summary>
    public bool IsSignedWith(string salt)
    {
        string signed = string.Join('&', SignedFields.Select(name => $"{name}={this[name]}")) + $"&salt={salt}";
        return IsSame(Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(signed))), this["sign"]);
    }

    /// <summary>Neither has the device, which is all that a guest signs in with.</summary>
    public bool HasTokenOf(string key) => IsTokenWith(StartLanguage, key) || IsTokenWith(this["lang"], key);

    private static bool IsSame(string expected, string sent) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(sent));

    private static string Decode(string text) => Uri.UnescapeDataString(text.Replace('+', ' '));

    private bool IsTokenWith(string language, string key)
    {
        string signed = string.Join('&', TokenFields.Select(name => $"{name}={(name == "lang" ? language : _last.GetValueOrDefault(name, ""))}"));
        return IsSame(Convert.ToBase64String(HMACSHA1.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(signed))), this["quorl_access_token"]);
    }
}
