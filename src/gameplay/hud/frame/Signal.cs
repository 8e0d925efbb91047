using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How fast the server answers.</summary>
internal sealed class Signal : HudSection
{
    private const long FirstGuessMs = 500;
    private const long NoConnectionMs = 1000;

    private readonly Image _state;

    public Signal(MatchHud hud) : base(hud)
    {
        _state = hud.Parts.NetworkState;
        this.Listen<long>(EventName.PING_TIME_UPDATE, OnPingResponse);
        this.Listen<long>(UIEventName.PingTimeUpdate, OnPingResponse);
        this.Listen(EventName.GameConnectionError, () => OnPingResponse(NoConnectionMs));
        OnPingResponse(FirstGuessMs);
    }

    private void OnPingResponse(long milliseconds) => _state.Sprite = UIUtils.GetNetWorkState(milliseconds);
}
