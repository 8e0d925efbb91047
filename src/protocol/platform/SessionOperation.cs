using Google.Protobuf;
using Head;

namespace Tovan.Protocol;

/// <summary>One request that the session service of either socket answers.</summary>
public sealed class SessionOperation<TRequest, TReply>(SessionOpType type)
    : SocketOperation<SessionReqBody, SessionRspBody, TRequest, TReply>((int)CommandType.CommandSession, (int)type)
    where TRequest : class, IMessage<TRequest>
    where TReply : class, IMessage<TReply>;
