using System.Text.Json;
using Tovan.Engine;
using Tovan.Network;
using HttpClient = Tovan.Network.HttpClient;

namespace Tovan.Vantorra.Patch;

/// <summary>Asks the game's server which version of the content to run, before anybody has signed in.</summary>
public sealed class ResVersionHttpClient : HttpClient
{
    private const string apiPath = "/api/Home/FetchVersionV2";
    private const string cmdData = "{}";
    private const int Success = 200;

    public string ServerAddress { get; private set; } = "";

    public void Setup(string server, int uid)
    {
        ServerAddress = server;
        SignKey = Language = Sid = "";
        ClientCode = ClientVersion = App.Version;
        Uid = uid;
        SetDeviceInfo("");
        SetTokenInfo("", "");
        Setdictinct_id(Analytics.DistinctId);
    }

    /// <summary>Null when the server did not answer, refused, or said what makes no sense.</summary>
    public async GameTask<FetchVersionResult?> PostFetchVersionRequest()
    {
        HttpReply reply = await HttpWebRequestPostAsync(ServerAddress, apiPath, cmdData, retryCount: 0);
        if (reply.Code == Success)
        {
            try
            {
                return Json.Read<FetchVersionResult>(reply.Data) ?? throw new JsonException("There is no data.");
            }
            catch (JsonException error)
            {
                Log.Error($"{apiPath} was answered with nonsense: {error.Message}");
                return null;
            }
        }

        Log.Error(reply.Code == HttpReply.NoReply
            ? $"HttpRequestPostAsync Response Failed. {apiPath} & reason {reply.Message}"
            : $"HttpRequestPostAsync Response Failed. {apiPath} & code:{reply.Code} msg:{reply.Message}");
        return null;
    }
}
