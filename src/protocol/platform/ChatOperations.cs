using Chat;
using static Chat.OpType;

namespace Tovan.Protocol;

/// <summary>Everything one can ask of the chat service on the lobby socket.</summary>
public static class ChatOperations
{
    public static readonly ChatOperation<SyncPrivateMsgReq, SyncPrivateMsgRsp> SyncPrivateMsg = new(OpTypeSyncPrivateMsg);
    public static readonly ChatOperation<SendWorldMsgReq, SendWorldMsgRsp> SendWorldMsg = new(OpTypeSendWorldMsg);
    public static readonly ChatOperation<SendRoomMsgReq, SendRoomMsgRsp> SendRoomMsg = new(OpTypeSendRoomMsg);
    public static readonly ChatOperation<SendPrivateMsgReq, SendPrivateMsgRsp> SendPrivateMsg = new(OpTypeSendPrivateMsg);
    public static readonly ChatOperation<SyncRoomMsgReq, SyncRoomMsgRsp> SyncRoomMsg = new(OpTypeSyncRoomMsg);
    public static readonly ChatOperation<GetUnreadMsgCountReq, GetUnreadMsgCountRsp> GetUnreadMsgCount = new(OpTypeGetUnreadMsgCount);

    public static IReadOnlyList<SocketOperation> All { get; } = TableRows.Of<SocketOperation>(typeof(ChatOperations));
}
