using Room;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Brings together who looks for the same match, from rooms and without.</summary>
internal sealed class WaitingRooms(World world, MatchOpener opener, MatchmakerService quick)
{
    /// <summary>Whoever came first waits no longer than that many times the usual, however many come after him.</summary>
    private const int LongestWait = 5;

    private double UsualMs => world.Options.MatchingTime.TotalMilliseconds;

    public void Step(long nowMs)
    {
        IEnumerable<Party> rooms = world.Rooms.Values
            .Where(static room => room.IsMatching)
            .Select(static room => new Party(RoomModes.MatchOf(room.Info.GameMode), room.Info.StateStartTimeMs, [.. room.Members], room));
        foreach (IGrouping<int, Party> waiting in rooms.Concat(quick.TakeStock()).GroupBy(static party => party.Mode).ToList())
        {
            List<Party> left = [.. waiting.OrderBy(static party => party.SinceMs)];
            while (left.Count > 0)
            {
                List<Party> together = TakeTogether(waiting.Key, left);
                if (IsDue(together, nowMs) && !TryAssign(waiting.Key, together))
                {
                    // Each by itself: only the one at fault ends.
                    together.ForEach(party => GiveUp(party, !TryAssign(waiting.Key, [party])));
                }
            }
        }
    }

    /// <summary>As many as one match has places for, the longest waiting first. Free roam takes them in as they come.</summary>
    private List<Party> TakeTogether(int mode, List<Party> left)
    {
        List<Party> together = [left[0]];
        left.RemoveAt(0);
        for (int i = 0; i < left.Count && mode != RoomModes.FreeRoam;)
        {
            if (opener.Seat(mode, [.. together.Select(static party => party.Members), left[i].Members]) is null)
            {
                i++;
                continue;
            }

            together.Add(left[i]);
            left.RemoveAt(i);
        }

        return together;
    }

    /// <summary>As long as others keep coming it is worth to wait for them.</summary>
    private bool IsDue(List<Party> together, long nowMs) =>
        nowMs - together.Max(static party => party.SinceMs) >= UsualMs || nowMs - together[0].SinceMs >= LongestWait * UsualMs;

    private bool TryAssign(int mode, List<Party> together)
    {
        try
        {
            Assign(mode, together);
            return true;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return false;
        }
    }

    private void GiveUp(Party party, bool isAtFault)
    {
        if (isAtFault && party.Room is { } room)
        {
            world.Rooms.Remove(room.Rid);
        }
        else if (isAtFault)
        {
            quick.Forget(party);
        }
    }

    private void Assign(int mode, List<Party> together)
    {
        LiveMatch match = opener.Open(mode, together.ConvertAll(static party => party.Members));
        foreach (Party party in together)
        {
            party.Room?.SetState(RoomState.RoomStateWaiting);
            party.Room?.AskAgain();
            foreach (int uid in party.Members)
            {
                opener.TellStart(uid, match);
                if (party.Room is null)
                {
                    quick.TellFound(uid, match);
                }

                opener.TellFound(uid, match);
            }
        }
    }
}
