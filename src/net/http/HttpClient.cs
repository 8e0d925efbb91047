using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.Config;

namespace Tovan.Network;

/// <summary>Makes signed calls to the game's HTTP API and repeats those that get lost on the way.</summary>
/// <remarks>The signing key and the salt are settings. Neither they nor the fields of a call may reach a log.</remarks>
public class HttpClient
{
    private readonly Dictionary<string, string> _tokenParam = [];

    /// <summary>Key of the access token.</summary>
    public string SignKey { get; set; } = "";

    public string Language { get; set; } = "ZH";

    /// <summary>0 before the sign-in.</summary>
    public int Uid { get; set; }

    public string Sid { get; set; } = "";

    public string ClientCode { get; set; } = "1.0";

    public string ClientVersion { get; set; } = "1.0";

    /// <summary>Fixes what every call says of this client; what changes later goes beside it.</summary>
    public void SetTokenInfo(string market, string pkg_name)
    {
        _tokenParam["uid"] = Uid.ToString(CultureInfo.InvariantCulture);
        _tokenParam["sid"] = Sid;
        _tokenParam["version_code"] = ClientCode;
        _tokenParam["market"] = market;
        _tokenParam["pkg_name"] = pkg_name;
        _tokenParam["lang"] = Language;
        _tokenParam["version_name"] = ClientVersion;
        _tokenParam["platform_type"] = "2";
    }

    public void SetDeviceInfo(string deviceId) => _tokenParam["device_id"] = deviceId;

    /// <summary>The id under which analytics know this player.</summary>
    public void Setdictinct_id(string dictinct_id) => _tokenParam["dictinct_id"] = dictinct_id;

    /// <summary>Calls the API and always ends well; look at the reply's code.</summary>
    /// <param name="data">JSON of the request's message.</param>
    /// <param name="retryCount">How often a call that got no reply is sent again. The server knows it by its fields and does its work once.</param>
    public async GameTask<HttpReply> HttpWebRequestPostAsync(string domain, string apiPath, string data, int retryCount)
    {
        WebForm form = BuildForm(data);
        while (true)
        {
            WebRequest request = WebRequest.Post(domain + apiPath, form);
            await request;
            if (request.IsSuccess)
            {
                return DecodeResponse(request.Text);
            }

            if (retryCount-- <= 0)
            {
                return new HttpReply(HttpReply.NoReply, "", request.Error);
            }
        }
    }

    /// <summary>The fields in the order in which servers expect them. Some come twice: the first is signed, the second belongs to the access token.</summary>
    public WebForm BuildForm(string data)
    {
        (string Name, string Value)[] signed =
        [
            ("uid", Uid.ToString(CultureInfo.InvariantCulture)),
            ("sid", Sid),
            ("lang", Language),
            ("version", Token("version_code")),
            ("timestamp_ms", TimeUtil.GetServerTimestamp().ToString(CultureInfo.InvariantCulture)),
            ("platform", PlatformUtil.GetRuntimePlatformName()),
            ("data", data),
        ];
        WebForm form = new();
        foreach ((string name, string value) in signed)
        {
            form.AddField(name, value);
        }

        form.AddField("sign", Sign(Join(signed.Append(("salt", AppConfig.HttpSignSalt ?? "")))));
        form.AddField("device_id", Token("device_id"));
        form.AddField("dictinct_id", Token("dictinct_id"));
        form.AddField("track_device_id", Device.UniqueId);

        _tokenParam["millisecond"] = TimeUtil.GetTimeStamp().ToString(CultureInfo.InvariantCulture);
        _tokenParam["nonce"] = $"{Random.Shared.Next(1000)}{Token("uid")}{Random.Shared.Next(1000)}";
        foreach (string name in (string[])["uid", "sid", "version_code", "market", "pkg_name", "version_name", "platform_type"])
        {
            form.AddField(name, Token(name));
        }

        form.AddField("device_name", "desktop");
        form.AddField("lang", Language);
        form.AddField("millisecond", Token("millisecond"));
        form.AddField("nonce", Token("nonce"));
        return form.AddField("quorl_access_token", BuildNewToken());
    }

    private static string Sign(string text) => Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(text)));

    private static string Join(IEnumerable<(string Name, string Value)> fields) => string.Join('&', fields.Select(static field => $"{field.Name}={field.Value}"));

    private static HttpReply DecodeResponse(string text)
    {
        try
        {
            using JsonDocument reply = JsonDocument.Parse(text);
            return new HttpReply(reply.RootElement.GetProperty("code").GetInt32(), Member(reply, "data"), Member(reply, "msg"));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or KeyNotFoundException or FormatException)
        {
            return new HttpReply(HttpReply.NoReply, "", "The server's reply could not be read.");
        }
    }

    /// <summary>A text as it is, anything else as JSON.</summary>
    private static string Member(JsonDocument reply, string name) =>
        !reply.RootElement.TryGetProperty(name, out JsonElement member) || member.ValueKind == JsonValueKind.Null ? ""
        : member.ValueKind == JsonValueKind.String ? member.GetString()!
        : member.GetRawText();

    private string BuildNewToken()
    {
        string text = Join(_tokenParam.OrderBy(static pair => pair.Key, StringComparer.Ordinal).Select(static pair => (pair.Key, pair.Value)));
        return Convert.ToBase64String(HMACSHA1.HashData(Encoding.UTF8.GetBytes(SignKey), Encoding.UTF8.GetBytes(text)));
    }

    private string Token(string name) => _tokenParam.GetValueOrDefault(name, "");
}
