using Tovan.Vantorra.GamePlay.Model.Chat;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What is said to everybody.</summary>
public sealed class WorldChatListBanner : ChatListBanner
{
    public override ChatMsgModelData? GetMsgData(int index) => Chat.GetWorldMsgByIndex(index);

    public override int GetMsgDataCount() => Chat.GetWorldChatMsgLen();

    public override int GetUnReadMsgLen() => Chat.GetUnReadWorldLen();

    /// <summary>The writers may be anywhere.</summary>
    public override void UpdateData(bool resetPos, bool showLocate) => base.UpdateData(resetPos, false);

    protected override void SetRead(long timeStampMs) => Chat.SetReadWorldChatMsg(timeStampMs);
}
