using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>Quick matches without a room. It takes the wish and has nobody to offer yet.</summary>
internal sealed class MatchmakerService
{
    public void Register(SocketHandlers handlers) => handlers.AddService(MatchmakerOperations.All);
}
