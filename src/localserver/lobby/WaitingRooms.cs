using Room;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Brings rooms together in which players wait for a match.</summary>
internal sealed class WaitingRooms(World world, MatchOpener opener)
{
    public void Step(long nowMs)
    {
        // Whoever came later goes along with the one whose time is up.
        long startedMs = nowMs - (long)world.Options.MatchingTime.TotalMilliseconds;
        foreach (IGrouping<int, LobbyRoom> waiting in world.Rooms.Values
            .Where(static room => room.IsMatching)
            .GroupBy(static room => RoomModes.MatchOf(room.Info.GameMode))
            .Where(rooms => rooms.Any(room => room.Info.StateStartTimeMs <= startedMs))
            .ToList())
        {
            if (!TryAssign(waiting.Key, waiting))
            {
                // Each by itself: only the one at fault ends.
                foreach (LobbyRoom room in waiting.Where(room => room.IsMatching && !TryAssign(waiting.Key, [room])))
                {
                    world.Rooms.Remove(room.Rid);
                }
            }
        }
    }

    private bool TryAssign(int mode, IEnumerable<LobbyRoom> waiting)
    {
        try
        {
            Assign(mode, waiting);
            return true;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return false;
        }
    }

    /// <summary>As many together as one match has places for.</summary>
    private void Assign(int mode, IEnumerable<LobbyRoom> waiting)
    {
        int places = opener.PlacesIn(mode);
        int partySize = mode == RoomModes.FreeRoam ? 1 : world.Catalogue.PlanOf(mode).TeamSize;
        List<LobbyRoom> together = [];
        int taken = 0;
        foreach (LobbyRoom room in waiting)
        {
            int needed = (room.Info.Players.Count + partySize - 1) / partySize;
            if (taken + needed > places && together.Count > 0)
            {
                AssignTogether(mode, together);
                together = [];
                taken = 0;
            }

            together.Add(room);
            taken += needed;
        }

        AssignTogether(mode, together);
    }

    private void AssignTogether(int mode, List<LobbyRoom> rooms)
    {
        LiveMatch match = opener.Open(mode, rooms.Select(static room => room.Members));
        foreach (LobbyRoom room in rooms)
        {
            room.SetState(RoomState.RoomStateWaiting);
            room.AskAgain();
            foreach (int uid in room.Members)
            {
                opener.TellStart(uid, match);
                opener.TellFound(uid, match);
            }
        }
    }
}
