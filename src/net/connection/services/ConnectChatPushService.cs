/*
 * Turns three kinds of chat push into kernel events, using the base class's table for the lookup.
 */
using Chat;
using Google.Protobuf;
using Tovan.Core;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>Hears new lines of chat.</summary>
public sealed class ConnectChatPushService : ConnectPushService<ChatPushBody>
{
    public ConnectChatPushService()
        : base(PushFrames.Chat, static push => push as ChatPushBody, static body => body.PushType)
    {
        RouteLine(ChatPushes.World, NetEvent.ChatWorldMsgChangePush);
        RouteLine(ChatPushes.Room, NetEvent.ChatRoomMsgChangePush);
        RouteLine(ChatPushes.Private, NetEvent.ChatPrivateMsgChangePush);
    }

    /// <summary>
    /// Listeners get the line first and the number of its kind second. A push without a line raises
    /// no event, since Route drops it.
    /// </summary>
    private void RouteLine<TLine>(PushEvent<ChatPushBody, TLine> kind, GameEvent<TLine, int> news) where TLine : class, IMessage<TLine> =>
        Route(kind, line => Kernel.Event.Invoke(news, line, kind.Type));
}
