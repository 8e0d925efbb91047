using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>A match's state at one moment, which no longer changes. What leads from one to the next is what clients get.</summary>
internal sealed class MatchStage(GameData shared, IReadOnlyDictionary<int, PrivatePlayerData> players)
{
    /// <summary>The part that one player may see.</summary>
    public Game For(int uid)
    {
        PrivatePlayerData own = players[uid];
        PrivateData seen = new() { PlayerData = own, WatchTargetData = players.GetValueOrDefault(own.WatchingTarget) };
        foreach ((int other, PrivatePlayerData data) in players)
        {
            if (other != uid)
            {
                seen.PlayersInSight[other] = new SightData { PrivateData = data };
            }
        }

        return new Game { GameData = shared, PrivateDataMap = seen };
    }
}
