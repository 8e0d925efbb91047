using Matchmaker;
using Proxy;
using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>Quick matches without a room.</summary>
internal sealed class MatchmakerService(World world, MatchOpener opener)
{
    private readonly Dictionary<int, (int Mode, long SinceMs)> _waiting = [];

    private long MatchingMs => (long)world.Options.MatchingTime.TotalMilliseconds;

    public void Register(SocketHandlers handlers)
    {
        handlers.AddService(MatchmakerOperations.All);
        handlers.On(MatchmakerOperations.Match, Match);
        handlers.On(MatchmakerOperations.CancelMatch, CancelMatch);
        handlers.On(MatchmakerOperations.CheckInMatch, CheckInMatch);
    }

    /// <summary>Whoever came later goes along with the one whose time is up.</summary>
    public void Step(long nowMs)
    {
        foreach (IGrouping<int, int> players in _waiting
            .GroupBy(static ticket => ticket.Value.Mode, static ticket => ticket.Key)
            .Where(tickets => tickets.Any(uid => _waiting[uid].SinceMs <= nowMs - MatchingMs))
            .ToList())
        {
            Assign(players.Key, [.. players]);
        }
    }

    private MatchRsp Match(Peer peer, MatchReq request)
    {
        opener.CheckGame(request.GameMode);
        _waiting.TryAdd(peer.Uid, (RoomModes.MatchOf(request.GameMode), World.NowMs));
        return new MatchRsp { ExpectMatchTimeMs = MatchingMs };
    }

    private void CancelMatch(Peer peer, CancelMatchReq request) => _waiting.Remove(peer.Uid);

    private CheckInMatchRsp CheckInMatch(Peer peer, CheckInMatchReq request) => _waiting.TryGetValue(peer.Uid, out (int Mode, long SinceMs) ticket)
        ? new CheckInMatchRsp
        {
            IsInMatch = 1,
            GameType = (int)QuorvoType.ZorqVantorraV2,
            GameMode = ticket.Mode,
            StartTimeMs = ticket.SinceMs,
            ExpectMatchTimeMs = MatchingMs,
        }
        : new CheckInMatchRsp();

    private void Assign(int mode, int[] players)
    {
        foreach (int uid in players)
        {
            _waiting.Remove(uid);
        }

        foreach (int[] together in players.Where(uid => world.Lobby.ContainsKey(uid) && world.MatchOf(uid) is null).Chunk(opener.PlacesIn(mode)))
        {
            LiveMatch match = opener.Open(mode, together.Select(static uid => (IEnumerable<int>)[uid]));
            foreach (int uid in together)
            {
                opener.TellStart(uid, match);

                // The lobby shows that a match was found, and the room leads into it.
                MatchAssignmentPush found = new() { Ok = true, Rid = match.Rid, Host = world.MatchAddress.Address.ToString(), Port = world.MatchAddress.Port };
                world.Lobby[uid].Push(PushFrames.Matchmaker, new Shared.QuorvoPushBody { MatchMaker = MatchmakerPushes.MatchAssignment.Wrap(found) });
                opener.TellFound(uid, match);
            }
        }
    }
}
