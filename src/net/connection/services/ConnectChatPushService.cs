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
        RouteLine(ChatPushes.World, UIEventName.ChatWorldMsgChangePush);
        RouteLine(ChatPushes.Room, UIEventName.ChatRoomMsgChangePush);
        RouteLine(ChatPushes.Private, UIEventName.ChatPrivateMsgChangePush);
    }

    private void RouteLine<TLine>(PushEvent<ChatPushBody, TLine> kind, string eventName) where TLine : class, IMessage<TLine>
    {
        EventTypes.Check<TLine, int>(eventName, "routed");
        Route(kind, line => Kernel.Event.Invoke(eventName, line, kind.Type));
    }
}
