using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Vantorra.Logic.GamingPeripheralSystem.Runtime.Chat;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Writing to everybody: with ready-made phrases, and not too often.</summary>
public sealed class SendTextBoxWorld : SendTextBoxBaseItem
{
    private const int Recruit = 3;

    private Action<int>? _onQuickMsg;

    private static ChatModule Chat => GamingPeripheralSystem.Instance.GetModule<ChatModule>()!;

    public override void SetRefrence(Transform transform)
    {
        cacheRect = transform as RectTransform;
        WorldSendBoxParts parts = new(transform);
        BindSendBox(parts.SendTextBoxBaseItem);
        bool isRanked = ((GameMode)GamingPeripheralSystem.Instance.GetModule<HallModule>()!.CurGameMode).IsRanking();
        string[] phrases = ["ChatPanel.World.cs_1", "ChatPanel.World.cs_2", isRanked ? "ChatPanel.World.cs_3" : "ChatPanel.World.cs_4"];
        for (int i = 0; i < phrases.Length; i++)
        {
            QuickMsgItem item = new();
            item.SetRefrence(SceneObject.Instantiate(parts.QuickMsgBtnItem.SceneObject, parts.LayoutQuidMsg.Content).Transform);
            item.UpdateData(Texts.Of(phrases[i]), i + 1);
            item.SetOnClick(OnClickQuickMsg);
        }
    }

    /// <param name="action">Gets one of the phrases of <see cref="ChatConst"/>.</param>
    public void SetOnQuickMsg(Action<int> action) => _onQuickMsg = action;

    public override void OnClickSendBtn()
    {
        if (!MustWait())
        {
            base.OnClickSendBtn();
        }
    }

    /// <summary>Calls everybody into the player's room, after one more question.</summary>
    internal static void AskToEnlist()
    {
        float wait = Chat.GetSendEnlistMsgCD();
        if (wait > 0)
        {
            Tip.Show(Texts.Of("ChatPanel.World.cs_6", (int)MathF.Ceiling(wait)));
        }
        else if (RoomRules.Play?.RoomInfo is { } room)
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.EnlistConfirmPanel, new EnlistConfirmParam { Mode = room.GameMode, Rid = room.Rid });
        }
    }

    private static bool MustWait()
    {
        bool mustWait = Chat.GetSendWorldMsgCD() > 0;
        if (mustWait)
        {
            Tip.Show(Texts.Of("ChatPanel.World.cs_5"));
        }

        return mustWait;
    }

    private void OnClickQuickMsg(int type)
    {
        if (type == Recruit)
        {
            AskToEnlist();
        }
        else if (!MustWait())
        {
            _onQuickMsg?.Invoke(type);
        }
    }
}
