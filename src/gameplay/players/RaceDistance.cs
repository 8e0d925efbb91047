using Tovan.Core.Pool;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Metres that a car, and the leader of its race, have left to the goal: who is behind gets more power.</summary>
/// <param name="view">The car's; its own place is the true one, the others' are as the server knows them.</param>
internal sealed class RaceDistance(PlayerView view)
{
    public float PlayerToTerminusDisGetter() => GoalOf(out _, out _) is { } goal ? Distance(goal, view.Pos()) : 0;

    /// <summary>0 without a race, and when all have arrived.</summary>
    public float NumberOneToTerminusDisGetter()
    {
        if (GoalOf(out FinalDuelInfoModelData? final, out IPkData? duel) is not { } goal)
        {
            return 0;
        }

        // SPEED: asked twice in each physics step.
        using Engine.PooledObject<List<int>> handle = FastListPool<int>.Get(out List<int> racers);
        if (final is not null)
        {
            foreach (int uid in final.PlayerList)
            {
                racers.Add(uid);
            }

            foreach (var arrived in final.CompleteList)
            {
                racers.Remove(arrived.Uid);
            }
        }
        else
        {
            Add(racers, duel!.sourcePlayers);
            Add(racers, duel.targetPlayers);
        }

        float nearest = float.PositiveInfinity;
        foreach (int uid in racers)
        {
            if (uid == view.Uid())
            {
                nearest = MathF.Min(nearest, Distance(goal, view.Pos()));
            }
            else if (DataUtils.GetPlayer(uid) is { } other)
            {
                nearest = MathF.Min(nearest, Distance(goal, other.Position.Position.ToVector3()));
            }
        }

        return float.IsInfinity(nearest) ? 0 : nearest;
    }

    public bool IsInvolvedInDuel(IPkData duel) => duel.ContainsUid(view.Uid());

    private static void Add(List<int> racers, IReadOnlyList<IPkPlayerData> players)
    {
        // SPEED: going through them with "foreach" would allocate.
        for (int i = 0; i < players.Count; i++)
        {
            if (!players[i].completed)
            {
                racers.Add(players[i].uid);
            }
        }
    }

    private static float Distance(Vector3 goal, Vector3 place) => new System.Numerics.Vector2(goal.X - place.X, goal.Z - place.Z).Length();

    private Vector3? GoalOf(out FinalDuelInfoModelData? final, out IPkData? duel)
    {
        (final, duel) = (DataUtils.finalDuelData, null);
        if (final?.PlayerList.Count > 0)
        {
            return final.GetTargetPos();
        }

        final = null;
        duel = DataUtils.MyDuelData is { } own && IsInvolvedInDuel(own) ? own : null;
        return duel?.GetTargetPos();
    }
}
