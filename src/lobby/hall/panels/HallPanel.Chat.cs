using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Model.Chat;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// The last thing that somebody said to everybody.
public partial class HallPanel
{
    private const double SecondsBetweenLooks = 2;
    private const int MostCounted = 99;

    private int _chatRound;

    /// <summary>Runs as long as the panel shows; each new round ends the one before.</summary>
    private async GameTask UpdateWorldNewMsg()
    {
        int round = ++_chatRound;
        while (round == _chatRound && OwnerGameObject && OwnerGameObject.ActiveInHierarchy)
        {
            ShowLastMessage();
            await GameTask.Delay(SecondsBetweenLooks, DestroyToken);
        }
    }

    private void ShowLastMessage()
    {
        ChatModule chat = Lobby.GetModule<ChatModule>()!;
        int unread = chat.GetAllUnReadLen();
        TsfImgNewMsg.SetActive(unread > 1);
        TxtNewNum.Value = unread > MostCounted ? $"{MostCounted}+" : $"{unread}";
        ChatMsgModelData? last = chat.GetWorldLastMessage();
        ChatLayout.SetActive(last is not null);
        BtnChatNoMsg.SetActive(last is null);
        if (last is null)
        {
            return;
        }

        if (Profile.WorldChatMember.ContainsKey(last.Uid))
        {
            ShowMessage(last);
        }
        else
        {
            Profile.WorldChatMember.FectchNotFindAndClear(() => ShowMessage(last));
        }
    }

    private void ShowMessage(ChatMsgModelData message)
    {
        if (DestroyToken.IsCancellationRequested)
        {
            return;
        }

        string text = UIUtils.GetChatMsgTxt(message);
        string name = Profile.GetCaChedWorldUserinfo(message.Uid)?.UserBaseInfo.Nickname ?? "";
        TxtChatMsg.Value = RichText.Line($"[{name}]", text);
    }
}
