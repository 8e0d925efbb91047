namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Who sits where in a team.</summary>
/// <param name="seats">Fewer than in other teams where the room's places end; 0 for all.</param>
public sealed class TeamInfoData(int capacity = 4, int seats = 0)
{
    /// <summary>From 1.</summary>
    public int TeamId { get; private set; }

    public int TeamSize { get; } = capacity;

    public int Seats { get; } = seats > 0 ? Math.Min(seats, capacity) : capacity;

    /// <summary>0 for an empty seat.</summary>
    public List<int> PlayerUidList { get; } = [0, 0, 0, 0];

    public void SetTeamId(int id) => TeamId = id;

    /// <param name="index">From 1.</param>
    public void SetPlayerInfo(int index, int uid) => PlayerUidList[index - 1] = uid;
}
