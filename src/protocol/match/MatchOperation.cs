using Google.Protobuf;
using Proxy;
using VantorraV2;

namespace Tovan.Protocol;

/// <summary>One request that the match server answers.</summary>
public sealed class MatchOperation<TRequest, TReply>(OpType type)
    : SocketOperation<ReqBody, RspBody, TRequest, TReply>((int)QuorvoCommand.VantorraV2, (int)type)
    where TRequest : class, IMessage<TRequest>
    where TReply : class, IMessage<TReply>;
