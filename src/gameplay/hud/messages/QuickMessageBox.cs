using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>All one can say, each with its number key.</summary>
public sealed partial class QuickMessageBox
{
    protected override void Initialize()
    {
        Button[] phrases = Content.SceneObject.GetComponentsInChildren<Button>(includeInactive: true);
        for (int i = 0; i < phrases.Length; i++)
        {
            QuickMessageId message = (QuickMessageId)i;
            phrases[i].Clicked.Add(() => Send(message));
        }
    }

    private void Send(QuickMessageId message)
    {
        QuickMessageUtil.SendQuickMessage(message);
        SetActive(false);
        Kernel.Event.Invoke(EventName.QUICK_MESSAGE_FROM_BOX);
    }
}
