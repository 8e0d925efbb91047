using Chat;
using static Chat.PushType;

namespace Tovan.Protocol;

/// <summary>The new lines that the chat service sends to everybody in a channel, their author too.</summary>
public static class ChatPushes
{
    public static readonly PushEvent<ChatPushBody, ChatWorldMsg> World = new((int)PushTypeWorld);
    public static readonly PushEvent<ChatPushBody, ChatRoomMsg> Room = new((int)PushTypeRoom);
    public static readonly PushEvent<ChatPushBody, ChatPrivateMsg> Private = new((int)PushTypePrivate);

    public static IReadOnlyList<PushEvent> All { get; } = TableRows.Of<PushEvent>(typeof(ChatPushes));
}
