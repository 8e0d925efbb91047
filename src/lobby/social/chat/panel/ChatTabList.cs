using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The channels of the chat.</summary>
public sealed class ChatTabList(Transform parent, Transform template) : CommonTabList(parent, template)
{
    public ChatTabItem AddTabItem(string title, Transform page, ChatChannel channel, Action action) =>
        Add(new ChatTabItem(title, TsfTabList, CloneTemplate(), page, channel), action);

    public void SelectTab(ChatChannel channel) => TabItems.Find(tab => ((ChatTabItem)tab).Channel == channel)?.OnClick();
}
