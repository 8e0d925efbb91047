using System.Numerics;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A duel race, whether in a match or in free roam.</summary>
public interface IPkData
{
    int id { get; }

    int state { get; }

    bool isOver { get; }

    Vector3 GetTargetPos();

    bool ContainsUid(int uid);

    /// <summary>In free roam a whole convoy is involved in the duel of one member.</summary>
    bool InvolvesUid(int uid);

    bool ContainsPid(Pid pid);

    /// <summary>Whether that racer has reached the goal. Others may still be on their way.</summary>
    bool HasArrived(int uid) => HasArrived(sourcePlayers, uid) || HasArrived(targetPlayers, uid);

    int targetTeam { get; }

    int sourceTeam { get; }

    IReadOnlyList<IPkPlayerData> targetPlayers { get; }

    IReadOnlyList<IPkPlayerData> sourcePlayers { get; }

    /// <summary>The first of the side; none while a side is empty.</summary>
    IPkPlayerData? targetPlayer { get; }

    IPkPlayerData? sourcePlayer { get; }

    bool TryGetOpponentTeam(int team, out int opponent);

    bool TryGetOpponentUid(PlayerModelData player, out int uid);

    private static bool HasArrived(IReadOnlyList<IPkPlayerData> side, int uid)
    {
        // SPEED: its goal asks in each frame.
        for (int i = 0; i < side.Count; i++)
        {
            if (side[i].uid == uid)
            {
                return side[i].completed;
            }
        }

        return false;
    }
}
