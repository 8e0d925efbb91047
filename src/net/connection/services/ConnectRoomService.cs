namespace Tovan.Vantorra.Network;

/// <summary>Asks the lobby where the player is each time it knows who is there. Taken away while a match runs.</summary>
public sealed class ConnectRoomService : ConnectBaseService
{
    public override void OnBind(bool succ)
    {
        if (succ && Connection is GameCenterConnection lobby)
        {
            lobby.RequestGetGameState();
        }
    }
}
