using Tovan.Core;
using Tovan.Vantorra.GamePlay.Model.Chat;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What is said in the player's room or match.</summary>
public sealed class RoomChatListBanner : ChatListBanner
{
    protected override GameEvent NewsEvent => UIEventName.OnUpdateChatRoomMsg;

    public override ChatMsgModelData? GetMsgData(int index) => Chat.GetRoomMsgByIndex(index);

    public override int GetMsgDataCount() => Chat.GetRoomChatMsgLen();

    public override int GetUnReadMsgLen() => Chat.GetUnReadRoomLen();

    protected override void SetRead(long timeStampMs) => Chat.SetReadRoomChatMsg(timeStampMs);
}
