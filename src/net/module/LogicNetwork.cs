using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Network;
using Tovan.Network.Configs;
using Tovan.Protocol;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Network;

/// <summary>The network module: owns and pumps the connection to the lobby, and carries out the calls to the HTTP API.</summary>
public sealed class LogicNetwork : BaseModule, ILogicNetwork
{
    private const double LongestSignInSeconds = 10;
    private const string NoReplyTerm = "LogicNetwork.NoReply";

    /// <summary>As long as the words stand there.</summary>
    private const double NoReplySeconds = 3;

    private readonly GameCenterConnection _centerConnection = new();
    private readonly HttpClient _httpClient = new();
    private readonly LogicNetWeak _logicNetWeak;
    private bool _isShut;
    private double _noReplyUntil;

    public LogicNetwork() => _logicNetWeak = new LogicNetWeak(_centerConnection);

    public override string GetModuleName() => NetworkConst.ModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<ILogicNetwork, LogicNetwork>(this);

    public override GameTask<TvException?> Start(ICore core)
    {
        _centerConnection.Setup();
        _httpClient.SignKey = AppConfig.HttpSignKey ?? "";
        _httpClient.ClientCode = AppConfig.ClientCode ?? "";
        _httpClient.ClientVersion = AppConfig.ClientVersion ?? "";
        _httpClient.SetTokenInfo(AppConfig.Market ?? "", AppConfig.PackageName ?? "");
        _logicNetWeak.Setup();
        Kernel.TimeMachine.RegisterUpdate(Update);
        return base.Start(core);
    }

    public override void Shut(ICore core)
    {
        Kernel.TimeMachine.RemoveUpdate(Update);
        _isShut = true;
        _centerConnection.CloseConnect();
        _logicNetWeak.Shut();
    }

    public void ConnectGameCenter(int uid, string host, int port)
    {
        _centerConnection.SetUid(uid);
        _centerConnection.Connect(host, port);
    }

    public GameCenterConnection GetGameCenterConnection() => _centerConnection;

    public bool CheckNetCanUse() => _logicNetWeak.CheckNetCanUse();

    public bool CheckConnectValid() => _centerConnection.IsValid();

    public void SetShowNetUIState(bool state) => _logicNetWeak.InhibitShowNetLoading = state;

    public void CloseConnect() => _centerConnection.CloseConnect();

    public void HttpRequestPostAsync(string apiPath, string data, Action<bool, string, int, string>? callback, int retryCount) =>
        Post(apiPath, data, callback, retryCount).Forget();

    private void Update(float dt)
    {
        _centerConnection.Update(dt);
        _logicNetWeak.Update();
    }

    private async GameTask Post(string apiPath, string data, Action<bool, string, int, string>? callback, int retryCount)
    {
        string sid = Kernel.Inst.Account?.Sid ?? "";
        HttpReply reply = await Send(apiPath, data, retryCount);
        if (reply.Code == ReplyCodes.NotSignedIn && sid != "" && await IsSignedInAnew(sid))
        {
            reply = await Send(apiPath, data, retryCount);
        }

        if (_isShut)
        {
            // The caller has gone too, and a game that has begun anew must not hear of the old one's calls.
            return;
        }

        bool success = reply.Code == ReplyCodes.Success;
        if (!success)
        {
            Kernel.Log.Error("HttpRequestPostAsync Response Failed. {0} & code:{1} msg:{2}", apiPath, reply.Code, reply.Message);
            if (!_logicNetWeak.InhibitShowNetLoading)
            {
                Tell(reply);
            }
        }

        callback?.Invoke(success, reply.Data, reply.Code, reply.Message);
    }

    /// <summary>A page asks several things at once: that nobody answers is told once.</summary>
    private void Tell(HttpReply reply)
    {
        if (reply.Code != HttpReply.NoReply)
        {
            PlayerNews.Tell(reply.Message);
        }
        else if (Clock.UnscaledTime >= _noReplyUntil)
        {
            _noReplyUntil = Clock.UnscaledTime + NoReplySeconds;
            PlayerNews.Tell(NoReplyTerm);
        }
    }

    /// <summary>The servers do not know that session any more. Several calls may find it out at once.</summary>
    private async GameTask<bool> IsSignedInAnew(string refusedSid)
    {
        if (_isShut || Kernel.Inst.Account is not { } account)
        {
            return false;
        }

        if (account.Sid == refusedSid)
        {
            Kernel.Event.Invoke(EventName.GameConnectionSignedOut);
        }

        double giveUp = Clock.UnscaledTime + LongestSignInSeconds;
        await GameTask.Until(() => _isShut || account.Sid != refusedSid || Clock.UnscaledTime > giveUp);
        return !_isShut && !string.IsNullOrEmpty(account.Sid) && account.Sid != refusedSid;
    }

    private async GameTask<HttpReply> Send(string apiPath, string data, int retryCount)
    {
        IAccount? account = Kernel.Inst.Account;
        _httpClient.Uid = account?.Uid ?? 0;
        _httpClient.Sid = account?.Sid ?? "";
        _httpClient.Setdictinct_id(account?.dictinct_id ?? "");
        _httpClient.SetDeviceInfo(account?.GetDeviceUniqueIdentifier() ?? "");
        _httpClient.Language = Kernel.Inst.GetModule<ITranslateManager>()?.CurrentLanguage ?? "";

        _logicNetWeak.OnHttpWebReq();
        HttpReply reply = await _httpClient.HttpWebRequestPostAsync(ServerConfig.HttpServer, apiPath, data, retryCount);
        if (!_isShut)
        {
            _logicNetWeak.OnHttpWebRsp(reply.Code != HttpReply.NoReply);
        }

        return reply;
    }
}
