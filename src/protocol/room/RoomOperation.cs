using Google.Protobuf;
using Proxy;
using Room;

namespace Tovan.Protocol;

/// <summary>One request that the room service answers.</summary>
public sealed class RoomOperation<TRequest, TReply>(RoomOpType type)
    : SocketOperation<RoomReqBody, RoomRspBody, TRequest, TReply>((int)QuorvoCommand.Room, (int)type)
    where TRequest : class, IMessage<TRequest>
    where TReply : class, IMessage<TReply>;
