using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>What the display hears of a duel of teams, seen from one player: the own one, or the one who is watched.</summary>
internal static class DuelNotices
{
    public static void Joined(PKMatchInfoModelData duel, PKPlayerModelData joiner, int viewer)
    {
        IPkData data = duel;
        Kernel.Event.Invoke(GameplayEvent.PlayerJoinDuel, joiner.Uid.Value, data);
        if (joiner.Uid == viewer)
        {
            Kernel.Event.Invoke(GameplayEvent.SHOW_TEAMPK_MEJOIN, data);
        }
        else if (duel.GetPkPlayer(viewer) is { } own)
        {
            if (own.Team == joiner.Team.Value)
            {
                Kernel.Event.Invoke(GameplayEvent.SHOW_TEAMPK_FREINDJOIN, joiner.Uid);
            }
            else
            {
                Kernel.Event.Invoke(EventName.SHOW_TEAMPK_ENEMYJOIN);
            }
        }
    }

    /// <returns>Whether there was another goal before: the first one is no news.</returns>
    public static bool GoalMoved(PKMatchInfoModelData duel, int viewer, DestinationManager? goals)
    {
        Kernel.Event.Invoke(GameplayEvent.DuelGoalMoved, (IPkData)duel);
        if (goals?.Destinations.ContainsKey(duel.Id) != true)
        {
            return false;
        }

        if (duel.ContainsUid(viewer))
        {
            Kernel.Event.Invoke(EventName.SHOW_TEAMPK_DESTINATION_CHANGE);
        }

        goals.UpdatePkDestinationPoint(duel);
        return true;
    }
}
