using Google.Protobuf;
using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>A match's state at one moment, which no longer changes. What leads from one to the next is what clients get.</summary>
internal sealed class MatchStage
{
    private readonly GameData _shared;
    private readonly Dictionary<int, PrivatePlayerData> _players;

    /// <param name="before">SPEED: what has not changed since then is the same object in both. That is nearly all, ten times a second.</param>
    public MatchStage(LiveMatch match, MatchStage? before)
    {
        _shared = Keep(match.Shared, before?._shared);
        _players = match.Drivers.ToDictionary(static driver => driver.Uid, driver => Keep(driver.Own, before?._players.GetValueOrDefault(driver.Uid)));
    }

    /// <summary>The part that one player may see.</summary>
    public Game For(int uid)
    {
        PrivatePlayerData own = _players[uid];
        PrivateData seen = new() { PlayerData = own, WatchTargetData = _players.GetValueOrDefault(own.WatchingTarget) };
        foreach ((int other, PrivatePlayerData data) in _players)
        {
            if (other != uid)
            {
                seen.PlayersInSight[other] = new SightData { PrivateData = data };
            }
        }

        return new Game { GameData = _shared, PrivateDataMap = seen };
    }

    private static T Keep<T>(T now, T? before) where T : class, IDeepCloneable<T> => now.Equals(before) ? before! : now.Clone();
}
