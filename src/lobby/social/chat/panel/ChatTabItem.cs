using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The tab of a channel, with the number of lines that wait there.</summary>
public sealed class ChatTabItem : TabItem
{
    private static readonly Colour s_chosenIcon = Colour.Parse("#2E2E2B");
    private static readonly Colour s_chosenTitle = Colour.Parse("#070706");

    private readonly ChatTabParts _parts;

    public ChatTabItem(string name, Transform parent, Transform tab, Transform? content, ChatChannel channel)
        : base(name, parent, tab, content)
    {
        Channel = channel;
        _parts = new ChatTabParts(tab);
        _parts.Img.Sprite = UIUtils.GetChatChannelImg(channel);
        tab.Listen(UIEventName.OnReadChatList, OnReadChatList);
        OnReadChatList();
    }

    public ChatChannel Channel { get; }

    public void OnReadChatList()
    {
        ChatModule chat = GamingPeripheralSystem.Instance.GetModule<ChatModule>()!;
        int unread = Channel switch
        {
            ChatChannel.World => chat.GetUnReadWorldLen(),
            ChatChannel.Friend => chat.GetUnReadFriendAllLen(),
            _ => chat.GetUnReadRoomLen(),
        };
        _parts.RedPoint_Num.SetActive(unread != 0);
        _parts.TxtNum.Value = ChatListBanner.UpTo99(unread);
    }

    public override void HighLight(bool select)
    {
        base.HighLight(select);
        _parts.Img.Colour = select ? s_chosenIcon : Colour.White;
        NameTxt!.Colour = select ? s_chosenTitle : Colour.White;
    }
}
