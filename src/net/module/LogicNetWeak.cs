using Tovan.Core;
using Tovan.Engine;
using Tovan.Network.Configs;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>Watches for a weak network: shows the waiting panel while servers are slow or gone, and tells the player when the lobby is back.</summary>
public sealed class LogicNetWeak(GameConnection lobby)
{
    private const double CheckSeconds = 3;
    private const double SecondsUntilLate = 3;

    /// <summary>After this the player may try something else, even if nothing has come.</summary>
    private const double LongestWaitSeconds = 5;
    private const double SecondsToComeBack = 7;
    private const double SecondsBetweenTips = 30;
    private const string BackAgainTerm = "CommonModule.cs_12";

    private readonly Lifetime _life = new();

    // In game time, at which something that was sent counts as late; 0 when nothing is waited for.
    private double _httpLateAt;
    private double _protoLateAt;

    // In real time.
    private double _nextCheck;
    private double _quietUntil;
    private double _nextTip;
    private bool _isNetErrored;

    /// <summary>Keeps the panel closed.</summary>
    public bool InhibitShowNetLoading { get; set; }

    public void Setup()
    {
        _life.Listen(EventName.GameConnectionRsp, OnRsp);
        _life.Listen(EventName.GameConnectionReq, OnReq);
        _life.Listen(EventName.GameConnectionError, OnError);
        _life.Listen(EventName.GameCenterConnectionOpen, OnLobbyOpen);
        _life.Listen(EventName.GameConnectionClose, OnClose);
        _life.Listen(EventName.GameConnectionDestroy, OnClose);
        _life.Listen(CoreEvent.ApplicationPause, OnApplicationPause);
    }

    public void Shut() => _life.End();

    /// <summary>Servers on this machine need no way out of it.</summary>
    public bool CheckNetCanUse() => lobby.IsConnected() && (ServerConfig.IsOnThisMachine || Device.IsInternetReachable);

    public void OnHttpWebReq() => _httpLateAt = Clock.Time + SecondsUntilLate;

    /// <summary>A call that got no reply keeps the player waiting a little longer: the network is bad.</summary>
    public void OnHttpWebRsp(bool succ)
    {
        if (succ)
        {
            _httpLateAt = 0;
        }
    }

    public void Update()
    {
        double now = Clock.UnscaledTime;
        if (now < _nextCheck)
        {
            return;
        }

        _nextCheck = now + CheckSeconds;
        bool isWeak = IsLate(ref _httpLateAt) || IsLate(ref _protoLateAt) || (lobby.IsValid() && !CheckNetCanUse());
        ShowPanel(isWeak && now >= _quietUntil && !InhibitShowNetLoading);
    }

    private static bool IsLate(ref double lateAt)
    {
        double lateness = Clock.Time - lateAt;
        if (lateAt == 0 || lateness < 0)
        {
            return false;
        }

        if (lateness > LongestWaitSeconds)
        {
            lateAt = 0;
        }

        return true;
    }

    private static void ShowPanel(bool isShown)
    {
        if (Kernel.Inst.UI is not { } ui || ui.ActiveSelf(PanelName.NetLoadingPanel) == isShown)
        {
            return;
        }

        if (isShown)
        {
            ui.OpenPanel(PanelName.NetLoadingPanel);
        }
        else
        {
            ui.ClosePanel(PanelName.NetLoadingPanel);
        }
    }

    private void OnReq(int packetId) => _protoLateAt = Clock.Time + SecondsUntilLate;

    private void OnRsp(int packetId, int code)
    {
        if (code != ReplyCodes.TimedOut)
        {
            _protoLateAt = 0;
        }
    }

    private void OnClose() => _protoLateAt = 0;

    private void OnError()
    {
        _isNetErrored = true;
        _nextCheck = 0;
    }

    private void OnLobbyOpen()
    {
        _httpLateAt = _protoLateAt = _nextCheck = _quietUntil = 0;
        if (_isNetErrored)
        {
            _isNetErrored = false;
            TellBackAgain();
        }
    }

    /// <summary>The first time is let pass, and later ones if they come too often.</summary>
    private void TellBackAgain()
    {
        double now = Clock.UnscaledTime;
        if (_nextTip == 0)
        {
            _nextTip = now;
        }
        else if (now >= _nextTip)
        {
            _nextTip = now + SecondsBetweenTips;
            PlayerNews.Tell(BackAgainTerm);
        }
    }

    private void OnApplicationPause(bool paused)
    {
        if (!paused)
        {
            _quietUntil = Clock.UnscaledTime + SecondsToComeBack;
        }
    }
}
