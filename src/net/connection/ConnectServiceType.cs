namespace Tovan.Vantorra.Network;

/// <summary>The services that a connection can have, one of each.</summary>
public enum ConnectServiceType
{
    RoomPush = 1,
    APIPush = 2,
    MatchPush = 3,
    GamePush = 4,
    ChatPush = 5,
    Room = 6,
    Game = 7,
    BindReq = 8,
    Ping = 9,
    HearBeat = 10,
}
