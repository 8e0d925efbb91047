namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What players write to each other.</summary>
public sealed class ChatModule : BaseSubModule
{
    public override string GetModuleName() => nameof(ChatModule);

    public int GetUnReadRoomLen() => 0;

    /// <summary>Text, kind and sender; no text when nothing has been said.</summary>
    public (string? Text, int MessageType, int Uid) GetRoomLastMessageTxt() => (null, 0, 0);

    public long GetRoomLastMessageTimeStamp() => 0;

    public void SendBroadcastMsg(string param, int msgId, Action<bool, int>? callback) => callback?.Invoke(false, 0);
}
