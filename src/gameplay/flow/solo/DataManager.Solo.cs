/*
 * Indexes players by team number as they arrive; TryAdd lets the first one of a team keep the
 * entry, and OnDestroy clears the index.
 */
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>Here each player is a team.</summary>
public class DataManager : GamePlay.DataManager
{
    public Dictionary<int, PlayerModelData> PlayerTeams { get; } = [];

    public override void OnInit()
    {
        base.OnInit();
        players.AddOnNewData(player => PlayerTeams.TryAdd(player.Team, player));
    }

    public override void OnDestroy()
    {
        PlayerTeams.Clear();
        base.OnDestroy();
    }
}
