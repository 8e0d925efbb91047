using Tovan.Core.Pool;
using Tovan.Vantorra.GamePlay.Common;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Who of the drivers ahead may be asked for a duel, or followed. The server goes by the same rules.</summary>
internal static class DriversAhead
{
    private static int Self => DataUtils.MyData?.Uid ?? 0;

    /// <summary>0 for nobody.</summary>
    public static int ToDuel() => MayRace(Self) ? Nearest(MayRace) : 0;

    /// <summary>0 for nobody. A leader may join another convoy, a follower has to leave his own one first.</summary>
    public static int ToFollow() =>
        IsFollower(Self) || DataUtils.IsInPK(Self) || DataUtils.IsInDealingExchangeLeaderInvitation(Self)
            ? 0
            : Nearest(static uid => !DataUtils.IsInPK(uid) && !DataUtils.IsLeaderInPK(uid) && DataUtils.followData?.IsInMyTeam(uid) != true);

    private static int Nearest(Predicate<int> isRight)
    {
        using Engine.PooledObject<List<PlayerView>> handle = FastListPool<PlayerView>.Get(out List<PlayerView> drivers);
        CarManager.Instance?.TryGetTheClosestPlayersInCarFrustum((DataUtils.configData?.DuelRange.Value ?? 0) / 1000f, drivers);
        foreach (PlayerView driver in drivers)
        {
            // A car whose game is closed stands there for a while, and answers nobody.
            if (driver.IsConnected && isRight(driver.Uid()))
            {
                return driver.Uid();
            }
        }

        return 0;
    }

    /// <summary>Free, at his own wheel, not busy with somebody else's question, and on the player's side of a gorge.</summary>
    private static bool MayRace(int uid) =>
        DataUtils.GetPlayer(uid) is { State: CharacterState.CharacterStateIdle } player && !IsFollower(uid) && !DataUtils.IsInPK(uid) && !DataUtils.IsInDealingExchangeLeaderInvitation(uid)
        && !Challenges.AreParted(DataUtils.MyData!.Position.Position.ToVector3(), player.Position.Position.ToVector3());

    private static bool IsFollower(int uid) => DataUtils.followData?.TeamOf(uid) is { } convoy && convoy.LeaderUid != uid;
}
