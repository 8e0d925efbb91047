using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model.Chat;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The time between two talks.</summary>
public sealed class MessageTimeStampItem : MessageItem
{
    private TovanText TxtContent = null!;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        TxtContent = new MessageTimeStampItemParts(transform).TxtContent;
    }

    public override void UpdateData(ChatMsgModelData message)
    {
        base.UpdateData(message);
        TxtContent.Value = message.GetTimeMSStr();
    }
}
