using Chat;
using Google.Protobuf;
using Proxy;

namespace Tovan.Protocol;

/// <summary>One request that the chat service answers.</summary>
public sealed class ChatOperation<TRequest, TReply>(OpType type)
    : SocketOperation<ChatReqBody, ChatRspBody, TRequest, TReply>((int)QuorvoCommand.Chat, (int)type)
    where TRequest : class, IMessage<TRequest>
    where TReply : class, IMessage<TReply>;
