using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>Quick matches without a room.</summary>
internal sealed class MatchmakerService(RoomService rooms)
{
    public void Register(SocketHandlers handlers)
    {
        handlers.AddService(MatchmakerOperations.All);
        handlers.On(MatchmakerOperations.Match, rooms.Match);
        handlers.On(MatchmakerOperations.CancelMatch, rooms.CancelMatch);
        handlers.On(MatchmakerOperations.CheckInMatch, rooms.CheckInMatch);
    }
}
