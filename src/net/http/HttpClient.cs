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
public partial class HttpClient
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
    public GameTask<HttpReply> HttpWebRequestPostAsync(string domain, string apiPath, string data, int retryCount) =>
        Post(domain + apiPath, BuildForm(data), retryCount);

    /// <summary>The same with a form of the caller's own, to which the program's fields are added.</summary>
    public GameTask<HttpReply> HttpWebRequestPostAsync(string domain, string apiPath, WebForm form, int retryCount) =>
        Post(domain + apiPath, AddCommonHttpField(form), retryCount);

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
        return AddCommonHttpField(form);
    }

    /// <summary>What every call says of this program, and the access token over it.</summary>
    /// <param name="nonce">Tells calls of the same millisecond apart; made up if none is given.</param>
    public WebForm AddCommonHttpField(WebForm form, string? nonce = null)
    {
        _tokenParam["millisecond"] = TimeUtil.GetTimeStamp().ToString(CultureInfo.InvariantCulture);
        _tokenParam["nonce"] = nonce ?? $"{Random.Shared.Next(1000)}{Token("uid")}{Random.Shared.Next(1000)}";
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

    private static async GameTask<HttpReply> Post(string address, WebForm form, int retryCount)
    {
        WebRequest request = await Send(() => WebRequest.Post(address, form), retryCount);
        if (!request.IsSuccess)
        {
            return new HttpReply(HttpReply.NoReply, "", request.Error);
        }

        Dictionary<string, string> members = DecodeResponse(request.Text) ?? [];
        return int.TryParse(members.GetValueOrDefault("code"), NumberStyles.Integer, CultureInfo.InvariantCulture, out int code)
            ? new HttpReply(code, members.GetValueOrDefault("data", ""), members.GetValueOrDefault("msg", ""))
            : new HttpReply(HttpReply.NoReply, "", "The server's reply could not be read.");
    }

    private static async GameTask<WebRequest> Send(Func<WebRequest> make, int retryCount)
    {
        while (true)
        {
            WebRequest request = make();
            await request;
            if (request.IsSuccess || retryCount-- <= 0)
            {
                return request;
            }
        }
    }

    /// <summary>The members of a JSON object: a text as it is, anything else as JSON. None when it is no object.</summary>
    private static Dictionary<string, string>? DecodeResponse(string text)
    {
        try
        {
            using JsonDocument reply = JsonDocument.Parse(text);
            Dictionary<string, string> members = [];
            foreach (JsonProperty member in reply.RootElement.EnumerateObject())
            {
                members[member.Name] = member.Value.ValueKind switch
                {
                    JsonValueKind.Null => "",
                    JsonValueKind.String => member.Value.GetString()!,
                    _ => member.Value.GetRawText(),
                };
            }

            return members;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    private string BuildNewToken()
    {
        string text = Join(_tokenParam.OrderBy(static pair => pair.Key, StringComparer.Ordinal).Select(static pair => (pair.Key, pair.Value)));
        return Convert.ToBase64String(HMACSHA1.HashData(Encoding.UTF8.GetBytes(SignKey), Encoding.UTF8.GetBytes(text)));
    }

    private string Token(string name) => _tokenParam.GetValueOrDefault(name, "");
}
