/*
 * Keeps the chat button of the free roam panel up to date: unread count, red point and one line of
 * text. A refresh runs on the room's chat event and also every two seconds, as the friends' count
 * and news are polled here rather than listened for. A friend's news goes before the room's last
 * message.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What a friend has written, else the last word of those who drive here, and how many wait to be read.</summary>
internal sealed class ChatStrip : RoamSection
{
    private const double SecondsBetweenLooks = 2;
    private const int MostShown = 99;
    private const int Broadcast = 4;

    public ChatStrip(GameFreeRoamPanel panel) : base(panel)
    {
        this.Listen(UIEventName.OnRoomChatMsgUpdate, UpdateChatMsgContent);
        Watch().Forget();
    }

    /// <summary>
    /// Starts with the constructor and goes on until DestroyToken cancels the delay.
    /// </summary>
    private async GameTask Watch()
    {
        while (true)
        {
            UpdateChatMsgContent();
            await GameTask.Delay(SecondsBetweenLooks, DestroyToken);
        }
    }

    private void UpdateChatMsgContent()
    {
        if (Kernel.Inst.GetModule<IGamingPeripheralSystem>() is not { } lobby)
        {
            return;
        }

        int unread = lobby.GetRoomUnReadLen() + lobby.GetFriendsUnReadLen();
        // 99 is still written out, 100 becomes "99+".
        Panel.TxtRedPointNum.Value = unread > MostShown ? $"{MostShown}+" : unread.ToString();
        Panel.TsfRedPoint.SceneObject.SetActive(unread > 0);
        Panel.TsfBtnNoMsg.SceneObject.SetActive(unread == 0);
        Panel.TsfLayout.SceneObject.SetActive(unread > 0);
        if (lobby.GetFriendNews() is { } news)
        {
            Panel.TsfChatBroadChannel.SceneObject.SetActive(false);
            // Name and text are written by players, so both are escaped before they go into rich
            // text.
            Panel.TxtChatMsg.Value = RichText.Line($"[{RichText.Escape(news.Name)}]", RichText.Escape(news.Text));
            return;
        }

        // The old line stays as it was; with nothing unread its layout is already hidden above.
        if (unread == 0 || lobby.GetRoomLastMessageTxt() is not { Text: { } text } last)
        {
            return;
        }

        bool isBroadcast = last.MessageType == Broadcast;
        Panel.TsfChatBroadChannel.SceneObject.SetActive(isBroadcast);
        // A broadcast goes through WorldChat.Read instead of being escaped here, while an ordinary
        // message is shown literally.
        string body = isBroadcast ? WorldChat.Read(text) : RichText.Escape(text);

        // Whoever has left the match since is known by his words alone.
        string name = DataUtils.GetPlayer(last.Uid)?.Nickname is { Length: > 0 } known ? $"[{RichText.Escape(known)}]" : "";
        string sender = isBroadcast && name.Length > 0 ? $"<color=#FED835>{name}</color>" : name;
        Panel.TxtChatMsg.Value = sender.Length == 0 ? body : RichText.Line(sender, body);
    }
}
