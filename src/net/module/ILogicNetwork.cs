using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>The game's way to its servers outside matches: one connection to the lobby, and calls to the HTTP API.</summary>
public interface ILogicNetwork
{
    void ConnectGameCenter(int uid, string host, int port);

    /// <summary>The same one all the time, open or not.</summary>
    GameCenterConnection GetGameCenterConnection();

    /// <summary>The internet can be reached and the lobby is connected.</summary>
    bool CheckNetCanUse();

    /// <summary>There is a lobby to be connected to, whether it can be reached or not.</summary>
    bool CheckConnectValid();

    /// <summary>True while somebody else tells the player of lost connections: no waiting panel opens, and failed calls give no tips.</summary>
    void SetShowNetUIState(bool state);

    /// <summary>Closes the connection to the lobby until the next <see cref="ConnectGameCenter"/>.</summary>
    void CloseConnect();

    /// <summary>Calls the HTTP API. The callback comes once, in a later frame, with success, JSON of the reply, code and message; not any more when the game has ended before.</summary>
    void HttpRequestPostAsync(string apiPath, string data, Action<bool, string, int, string>? callback, int retryCount);
}
