using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay.Model.Chat;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Somebody looks for players: a press joins that room.</summary>
public sealed class MessageBtnItem : MessageStdItem
{
    private static readonly Colour s_onBright = Colour.Parse("#070706");

    private MessageBtnItemParts _parts = null!;
    private Image BtnImg = null!;
    private Action<MessageBtnItem>? _clickAction;
    private State _state;

    public enum State
    {
        Expire = 0,
        AlreadyInTeam = 1,
        FullTeam = 2,
        TeamNotExist = 3,
        JoinTeam = 4,
    }

    public ChatMsgModelData? Message => Data as ChatMsgModelData;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new MessageBtnItemParts(transform);
        BtnImg = _parts.Btn.GetComponent<Image>()!;
        _parts.Btn.Clicked.Add(OnClick);
    }

    public void SetOnSuccessClick(Action<MessageBtnItem>? action) => _clickAction = action;

    public override void UpdateData(ChatMsgModelData message)
    {
        base.UpdateData(message);
        _parts.ImgIcon.Sprite = UIUtils.GetSelectModeItemIcon(message.EnlistMsg.GameMode);
        OnUpdateEnlist();
    }

    public void OnUpdateEnlist()
    {
        if (Message is not { } message)
        {
            return;
        }

        _state = message.IsOutTimeTeam() ? State.Expire
            : message.EnlistMsg.Rid == ChatSendAndRecv.GetRid() ? State.AlreadyInTeam
            : message.IsFullTeam() ? State.FullTeam
            : message.IsIUnlegalTeam() ? State.TeamNotExist
            : State.JoinTeam;
        _parts.BtnText.Value = Texts.Of(_state switch
        {
            State.Expire => "ChatPanel.cs_7",
            State.AlreadyInTeam => "ChatPanel.cs_9",
            State.FullTeam => "ChatPanel.cs_10",
            State.TeamNotExist => "ChatPanel.cs_5",
            _ => "ChatPanel.cs_8",
        });
        _parts.BtnText.Colour = _state == State.JoinTeam ? s_onBright : Colour.White;
        BtnImg.Sprite = UIUtils.GetChatMsgBtnBgImg(_state == State.JoinTeam);
        _parts.Sign.Sprite = UIUtils.GetChatMsgBtnAddImg(_state == State.JoinTeam);
        _parts.Sign.SetActive(_state == State.JoinTeam);
    }

    private void OnClick()
    {
        if (_state == State.JoinTeam)
        {
            _clickAction?.Invoke(this);
            return;
        }

        Tip.Show(Texts.Of(_state switch
        {
            State.Expire => "ChatPanel.cs_4",
            State.AlreadyInTeam => "ChatPanel.cs_6",
            State.FullTeam => "ChatPanel.cs_3",
            _ => "ChatPanel.cs_5",
        }));
    }
}
