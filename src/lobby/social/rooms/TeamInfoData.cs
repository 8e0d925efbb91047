namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Who sits where in a team.</summary>
public sealed class TeamInfoData(int capacity = 4)
{
    /// <summary>From 1.</summary>
    public int TeamId { get; private set; }

    public int TeamSize { get; } = capacity;

    /// <summary>0 for an empty seat.</summary>
    public List<int> PlayerUidList { get; } = [0, 0, 0, 0];

    public void SetTeamId(int id) => TeamId = id;

    /// <param name="index">From 1.</param>
    public void SetPlayerInfo(int index, int uid) => PlayerUidList[index - 1] = uid;
}
