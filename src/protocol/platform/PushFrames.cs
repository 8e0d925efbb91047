using Proxy;
using Shared;

namespace Tovan.Protocol;

/// <summary>The push frames of both sockets. Every other frame is a reply.</summary>
public static class PushFrames
{
    private const int Lobby = (int)QuorvoCommand.Push;

    public static readonly PushFrame Matchmaker = new(Lobby, (int)QuorvoPushType.MatchMaker, QuorvoPushBody.Parser);
    public static readonly PushFrame Room = new(Lobby, (int)QuorvoPushType.Room, QuorvoPushBody.Parser);

    // These two come bare, although the platform's envelope has a field for chat.
    public static readonly PushFrame Chat = new(Lobby, (int)QuorvoPushType.Chat, global::Chat.ChatPushBody.Parser);
    public static readonly PushFrame LobbyApi = new(Lobby, (int)QuorvoPushType.VantorraApi, Pb.VantorraPushBody.Parser);

    public static readonly PushFrame Match = new((int)QuorvoCommand.VantorraV2, (int)VantorraV2.OpType.OpTypePush, VantorraV2.PushBody.Parser);
}
