using Chat;
using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Model.Chat;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What was said in one channel, the newest at the end.</summary>
public abstract class ChatListBanner : UIItem
{
    /// <summary>Canvas units from the end that still count as the end.</summary>
    private const float MinChatItemHeight = 40;

    private const int MostShown = 99;

    // The room's answers to somebody who wants to join.
    private const int RoomIsFull = 1001;
    private const int RoomIsGone = 1002;

    private ChatListParts _parts = null!;
    private bool _showLocate;

    protected static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    protected static ChatModule Chat => Lobby.GetModule<ChatModule>()!;

    protected TovanText TxtNoData => _parts.NoDataText;

    /// <summary>The event that tells of new lines; none for a channel that is only looked at now and then.</summary>
    protected virtual GameEvent? NewsEvent => null;

    /// <summary>Where the list itself stands below the page.</summary>
    protected virtual ChatListParts FindList(Transform root) => new(root);

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = FindList(transform);
        _parts.BtnJumpToEnd.Clicked.Add(() => UpdateData(true, _showLocate));
        _parts.ScrollView.Init(0, OnUpdateAllMessage);
        _parts.ScrollView.Scroll.DragEnded.Add(MarkShownAsRead);
        if (NewsEvent is { } news)
        {
            transform.Listen(news, () => UpdateData(true, _showLocate));
        }
    }

    public abstract ChatMsgModelData? GetMsgData(int index);

    public abstract int GetMsgDataCount();

    public abstract int GetUnReadMsgLen();

    protected abstract void SetRead(long timeStampMs);

    /// <param name="resetPos">Down to the newest line.</param>
    /// <param name="showLocate">Players can be marked on the map.</param>
    public virtual void UpdateData(bool resetPos, bool showLocate)
    {
        if (Kernel.Inst.UI!.ActiveSelf(PanelName.ChatPanel) && !_parts.ScrollView.IsDragging)
        {
            UpdateListBanner(resetPos, showLocate);
        }
    }

    public bool IsAtBottom() => _parts.ScrollView.Content.Rect.Height - _parts.ScrollView.ContentOffset < _parts.ScrollView.Scroll.View.Rect.Height + MinChatItemHeight;

    protected virtual void UpdateNoData(int msgCount) => _parts.NoData.SetActive(msgCount == 0);

    internal static string UpTo99(int count) => count > MostShown ? "99+" : count.ToString(System.Globalization.CultureInfo.InvariantCulture);

    private void UpdateListBanner(bool rollDownToBottom, bool showLocate)
    {
        _showLocate = showLocate;
        int count = GetMsgDataCount();
        int unread = GetUnReadMsgLen();
        _parts.ScrollView.SetCount(count, resetsPosition: rollDownToBottom);
        _parts.ScrollView.Redraw();
        UpdateNoData(count);
        _parts.BtnJumpToEnd.SetActive(!rollDownToBottom && unread > 0);
        _parts.NewLines.Value = Texts.Of("ChatPanel.cs_2", UpTo99(unread));
        if (rollDownToBottom)
        {
            _parts.ScrollView.MoveTo(count);
            MarkShownAsRead();
        }
    }

    /// <summary>Also counts anew what waits behind the other tabs.</summary>
    private void MarkShownAsRead()
    {
        if (_parts.ScrollView.ShownCount > 0 && _parts.ScrollView.ShownAt(_parts.ScrollView.ShownCount - 1).UserObject is MessageItem last)
        {
            SetRead(last.TimeStamp);
        }

        Kernel.Event.Invoke(UIEventName.OnReadChatList);
    }

    private ListRow? OnUpdateAllMessage(RecycledList list, int index)
    {
        if (GetMsgData(index) is not { } message)
        {
            return null;
        }

        string whose = message.Uid == Kernel.Inst.Account!.Uid ? "_Self" : "";
        (string template, Func<MessageItem> make) = message.MsgType switch
        {
            _ when message.IsTimeMsg() => (nameof(MessageTimeStampItem), static () => new MessageTimeStampItem()),
            ChatMsgType.ChatMsgTypeEnlist => (nameof(MessageBtnItem) + whose, MakeEnlist),
            ChatMsgType.ChatMsgTypeCustomBroadcast => ("MessageBroadcastItem" + whose, MakeLine),
            _ => (nameof(MessageStdItem) + whose, (Func<MessageItem>)MakeLine),
        };
        ListRow row = list.NewRow(template);
        if (row.UserObject is not MessageItem item)
        {
            row.UserObject = item = make();
            item.SetRefrence(row.Rect);
        }

        item.UpdateData(message);
        item.ShowLocate(_showLocate);
        return row;

        static MessageItem MakeLine() => new MessageStdItem();

        static MessageItem MakeEnlist()
        {
            MessageBtnItem call = new();
            call.SetOnSuccessClick(OnClickEnlist);
            return call;
        }
    }

    private static void OnClickEnlist(MessageBtnItem item)
    {
        if (item.Message is not { } message)
        {
            return;
        }

        if (RoomRules.Play?.RoomInfo?.State == (int)Room.RoomState.RoomStateGaming)
        {
            Tip.Show(Texts.Of("ChatPanel.cs_13"));
            return;
        }

        RoomRules.Connection?.RequestJoinRoom(
            message.EnlistMsg.Rid,
            false,
            "",
            static (isIn, _) =>
            {
                // The room is below this sheet.
                if (isIn)
                {
                    Kernel.Inst.UI!.ClosePanel(PanelName.ChatPanel);
                }
            },
            code =>
            {
                TrackRefusal();
                if (code == RoomIsFull)
                {
                    message.SetIsFullTeam();
                }
                else if (code == RoomIsGone)
                {
                    message.SetIsUnlegalTeam();
                }

                item.OnUpdateEnlist();
            });
    }

    private static void TrackRefusal() => Kernel.Inst.GetModule<ISdk>()?.TrackEvent("TeamAction", new()
    {
        ["game_type"] = GamingPeripheralSystem.LobbyGameType,
        ["action"] = "回复邀请",
        ["invite_type"] = "发送招募信息",
        ["result"] = 1,
        ["is_join"] = 1,
    });
}
