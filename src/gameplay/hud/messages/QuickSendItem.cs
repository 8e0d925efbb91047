using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A message that fits the moment.</summary>
public sealed partial class QuickSendItem
{
    private QuickMessageId _messageId;
    private Button btn = null!;

    protected override void Initialize()
    {
        Cooldown.SetActive(true);
        btn = OwnerGameObject.GetComponent<Button>()!;
        btn.Clicked.Add(() =>
        {
            QuickMessageUtil.SendQuickMessage(_messageId);
            Kernel.Event.Invoke(GameplayEvent.QUICK_MESSAGE_FROM_RESPOND, _messageId);
        });
    }

    public void SetMessageId(QuickMessageId messageId)
    {
        _messageId = messageId;
        HudKeys.Give(btn, [KeyOf(messageId)], Cap);
        Text.Value = QuickMessageUtil.GetMessageString(messageId, null);
        for (int i = 0; i < OwnerRectTransform.ChildCount; i++)
        {
            Transform icon = OwnerRectTransform.GetChild(i);
            if (Enum.TryParse(icon.Name, out QuickMessageId shown))
            {
                icon.SetActive(shown == messageId);
            }
        }
    }

    /// <summary>Beyond those that choose a car after a duel.</summary>
    private static Key KeyOf(QuickMessageId message) => message switch
    {
        QuickMessageId.CarPack => Key.Five,
        QuickMessageId.SpotEnemy => Key.Six,
        QuickMessageId.JoinMyPK => Key.Seven,
        QuickMessageId.LeaveMyPK => Key.Eight,
        QuickMessageId.Thanks => Key.Nine,
        _ => Key.Zero,
    };

    protected override void OnUpdate(float dt)
    {
        float left = QuickMessageUtil.Cooldown();
        Cooldown.FillAmount = left;
        btn.IsInteractable = left == 0;
    }
}
