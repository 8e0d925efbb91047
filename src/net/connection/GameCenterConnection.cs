using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>The connection to the lobby, called the game centre: rooms, matching and chat. The game has one, opened and closed many times.</summary>
public sealed partial class GameCenterConnection() : GameConnection(PushFrames.Matchmaker, PushFrames.Room, PushFrames.Chat, PushFrames.LobbyApi)
{
    public override void Setup()
    {
        base.Setup();
        AddService(ConnectServiceType.ChatPush);
        AddService(ConnectServiceType.RoomPush);
        AddService(ConnectServiceType.MatchPush);
        AddService(ConnectServiceType.APIPush);
        AddService(ConnectServiceType.Room);
        AddService(ConnectServiceType.HearBeat);
    }

    protected override void OnOpen(string message)
    {
        base.OnOpen(message);
        Kernel.Event.Invoke(EventName.GameCenterConnectionOpen);
    }
}
