using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Tovan.Engine;
using Tovan.Vantorra.Config;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Speaks with X for one player, by OAuth 1.0a. The player sees a number on a page of X and types it in here, so that the game never learns a password.</summary>
internal sealed class XWebClient
{
    private const string NumberIsTypedIn = "oob";

    public string AccessToken { get; private set; } = "";

    public string AccessTokenSecret { get; private set; } = "";

    /// <summary>This build has what X asks of every game.</summary>
    public static bool IsSetUp => AppConfig.XConsumerKey != "" && AppConfig.XConsumerSecret != "";

    /// <summary>Where the player allows it and gets the number.</summary>
    public string AuthorizationAddress => $"{AppConfig.XAddress}/oauth/authorize?oauth_token={Uri.EscapeDataString(AccessToken)}";

    public GameTask<bool> GenerateRequestToken() => TakeToken("/oauth/request_token", ("oauth_callback", NumberIsTypedIn));

    public GameTask<bool> GenerateAccessToken(string pin) => TakeToken("/oauth/access_token", ("oauth_verifier", pin));

    /// <summary>Who has signed in, as JSON; null when it cannot be learned.</summary>
    public async GameTask<string?> VerifyCredentials()
    {
        (string, string)[] asked = [("include_email", "true"), ("include_entities", "true"), ("skip_status", "true")];
        string address = AppConfig.XAddress + "/1.1/account/verify_credentials.json";
        WebRequest request = WebRequest.Get($"{address}?{string.Join('&', asked.Select(static field => $"{field.Item1}={field.Item2}"))}");
        request.Authorization = Authorize("GET", address, [], asked);
        await request;
        return request.IsSuccess ? request.Text : null;
    }

    internal static string Sign(string method, string address, IEnumerable<(string Name, string Value)> fields, string consumerSecret, string tokenSecret)
    {
        IEnumerable<string> sorted = fields
            .Select(static field => (Name: Uri.EscapeDataString(field.Name), Value: Uri.EscapeDataString(field.Value)))
            .OrderBy(static field => field.Name, StringComparer.Ordinal)
            .ThenBy(static field => field.Value, StringComparer.Ordinal)
            .Select(static field => $"{field.Name}={field.Value}");
        string signed = $"{method}&{Uri.EscapeDataString(address)}&{Uri.EscapeDataString(string.Join('&', sorted))}";
        string key = $"{Uri.EscapeDataString(consumerSecret)}&{Uri.EscapeDataString(tokenSecret)}";

        // The only hash that this protocol and X have in common.
#pragma warning disable CA5350
        return Convert.ToBase64String(HMACSHA1.HashData(Encoding.ASCII.GetBytes(key), Encoding.ASCII.GetBytes(signed)));
#pragma warning restore CA5350
    }

    private async GameTask<bool> TakeToken(string path, (string, string) more)
    {
        WebRequest request = WebRequest.Post(AppConfig.XAddress + path, new WebForm());
        request.Authorization = Authorize("POST", AppConfig.XAddress + path, [more], []);
        await request;
        if (!request.IsSuccess)
        {
            return false;
        }

        string[] answer = request.Text.Split('&');
        (AccessToken, AccessTokenSecret) = (Field("oauth_token="), Field("oauth_token_secret="));
        return AccessToken != "" && AccessTokenSecret != "";

        string Field(string start) => Array.Find(answer, field => field.StartsWith(start, StringComparison.Ordinal)) is { } found ? Uri.UnescapeDataString(found[start.Length..]) : "";
    }

    /// <param name="more">Goes into the header as well.</param>
    /// <param name="query">Is only signed.</param>
    private string Authorize(string method, string address, (string, string)[] more, (string, string)[] query)
    {
        List<(string Name, string Value)> fields =
        [
            ("oauth_consumer_key", AppConfig.XConsumerKey),
            ("oauth_nonce", Guid.NewGuid().ToString("N")),
            ("oauth_signature_method", "HMAC-SHA1"),
            ("oauth_timestamp", DateTimeOffset.UtcNow.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture)),
            ("oauth_version", "1.0"),
            .. more,
        ];
        if (AccessToken != "")
        {
            fields.Add(("oauth_token", AccessToken));
        }

        fields.Add(("oauth_signature", Sign(method, address, fields.Concat(query), AppConfig.XConsumerSecret, AccessTokenSecret)));
        return "OAuth " + string.Join(", ", fields.Select(static field => $"{field.Name}=\"{Uri.EscapeDataString(field.Value)}\""));
    }
}
