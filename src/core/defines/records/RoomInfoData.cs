namespace Tovan.Vantorra.LogicDefines;

/// <summary>The room the player is in, as it stood when asked for.</summary>
public sealed class RoomInfoData
{
    public int OwnerUid;
    public int PlayerCount;
    public string? Name;
    public int Rid;
    public int GameMode;
    public string? Password;
    public List<int>? pendingPlayer;

    /// <summary>Server time in milliseconds at which the room's current state began.</summary>
    public long StartMatchTime;

    public int State;
}
