using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>Chat lines. They are taken and go nowhere yet.</summary>
internal sealed class ChatService
{
    public void Register(SocketHandlers handlers) => handlers.AddService(ChatOperations.All);
}
