using Head;
using static Head.SessionOpType;

namespace Tovan.Protocol;

/// <summary>What opens a connection and keeps it alive.</summary>
public static class SessionOperations
{
    public static readonly SessionOperation<SessionBindReq, SessionBindRsp> Bind = new(OpTypeBind);
    public static readonly SessionOperation<SessionHeartbeatReq, SessionHeartbeatRsp> Heartbeat = new(OpTypeHeartbeat);

    public static IReadOnlyList<SocketOperation> All { get; } = TableRows.Of<SocketOperation>(typeof(SessionOperations));
}
