using Google.Protobuf;
using Matchmaker;
using Proxy;

namespace Tovan.Protocol;

/// <summary>One request that the matchmaker answers.</summary>
public sealed class MatchmakerOperation<TRequest, TReply>(MatchMakerOpType type)
    : SocketOperation<MatchMakerReqBody, MatchMakerRspBody, TRequest, TReply>((int)QuorvoCommand.MatchMaker, (int)type)
    where TRequest : class, IMessage<TRequest>
    where TReply : class, IMessage<TReply>;
