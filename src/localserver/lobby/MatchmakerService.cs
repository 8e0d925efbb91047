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

    /// <summary>Whoever has gone offline or into another match looks for none any more.</summary>
    public List<Party> TakeStock()
    {
        foreach (int uid in _waiting.Keys.Where(uid => !world.Lobby.ContainsKey(uid) || world.MatchOf(uid) is not null).ToList())
        {
            _waiting.Remove(uid);
        }

        return [.. _waiting.Select(static ticket => new Party(ticket.Value.Mode, ticket.Value.SinceMs, [ticket.Key]))];
    }

    public void Forget(Party party) => Array.ForEach(party.Members, uid => _waiting.Remove(uid));

    /// <summary>The lobby shows that a match was found, and the room leads into it.</summary>
    public void TellFound(int uid, LiveMatch match)
    {
        _waiting.Remove(uid);
        MatchAssignmentPush found = new() { Ok = true, Rid = match.Rid, Host = world.MatchAddress.Address.ToString(), Port = world.MatchAddress.Port };
        world.Lobby.GetValueOrDefault(uid)?.Push(PushFrames.Matchmaker, new Shared.QuorvoPushBody { MatchMaker = MatchmakerPushes.MatchAssignment.Wrap(found) });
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
}
