using Tovan.Vantorra.GamePlay.Model.Chat;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A line of a chat.</summary>
public abstract class MessageItem : UIItem
{
    /// <summary>Of the message that it shows; on the servers' clock.</summary>
    public long TimeStamp { get; private set; }

    public virtual void UpdateData(ChatMsgModelData message)
    {
        Data = message;
        TimeStamp = message.TimestampMs;
    }

    public virtual void ShowLocate(bool show)
    {
    }
}
