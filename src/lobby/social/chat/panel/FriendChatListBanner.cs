using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Model.Chat;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The player's friends, and what he and the chosen one write to each other.</summary>
public sealed class FriendChatListBanner : ChatListBanner
{
    private FriendChatParts _parts = null!;
    private Transform? TsfFriendSendBox;
    private int _targetFriend;
    private bool _isFirstOpen = true;

    private static FriendModule Friends => Lobby.GetModule<FriendModule>()!;

    protected override GameEvent NewsEvent => UIEventName.OnUpdateChatPrivateMsg;

    protected override ChatListParts FindList(Transform root) => (_parts = new FriendChatParts(root)).ChatListBanner;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts.FriendList.Init(Friends.GetChatFriendInfoCount(), OnUpdateFriendList);
    }

    /// <summary>A friend has been chosen: what is written next is for him.</summary>
    public Action? Chosen { get; set; }

    /// <summary>One can only write to somebody.</summary>
    public void BindFriendSendBoxBg(Transform container) => TsfFriendSendBox = container;

    public int GetTargetFriend() => _targetFriend;

    public override ChatMsgModelData? GetMsgData(int index) => Chat.GetFriendMsgByIndex(_targetFriend, index);

    public override int GetMsgDataCount() => Chat.GetFriendChatMsgLen(_targetFriend);

    public override int GetUnReadMsgLen() => Chat.GetUnReadFriendLen(_targetFriend);

    public override void UpdateData(bool resetPos, bool showLocate)
    {
        if (_isFirstOpen)
        {
            _isFirstOpen = false;
            Friends.FetchFriendList(_ =>
            {
                if (TsfFriendSendBox)
                {
                    Show(resetPos, showLocate);
                }
            });
        }

        Show(resetPos, showLocate);
    }

    public void ClickFriend(int uid)
    {
        SetTarget(uid);
        if (Friends.GetFriendIndexByUid(uid) is >= 0 and var index)
        {
            _parts.FriendList.MoveTo(index);
        }
    }

    protected override void SetRead(long timeStampMs) => Chat.SetReadFriendMsg(_targetFriend, timeStampMs);

    protected override void UpdateNoData(int msgCount)
    {
        base.UpdateNoData(msgCount);
        TxtNoData.Value = Texts.Of(Friends.GetFriendInfoCount() == 0 ? "ChatPanel.Friend.cs_1" : _targetFriend != 0 ? "ChatPanel.Friend.cs_4" : "ChatPanel.Friend.cs_2");
    }

    private void Show(bool resetPos, bool showLocate)
    {
        TsfFriendSendBox.SetActive(_targetFriend != 0);
        base.UpdateData(resetPos, showLocate);
        _parts.TxtFriendCount.Value = Texts.Of("ChatPanel.Friend.cs_5", Friends.GetFriendOnlineCount(), Friends.GetFriendInfoCount());
        _parts.FriendList.SetCount(Friends.GetChatFriendInfoCount(), resetsPosition: false);
        _parts.FriendList.Redraw();
    }

    private void SetTarget(int uid)
    {
        _targetFriend = uid;
        Chat.ReqPrivateUnReadMsg(uid, null);
        Show(resetPos: true, RoomRules.Play?.GameRid > 0);
        Chosen?.Invoke();
    }

    private ListRow? OnUpdateFriendList(RecycledList list, int index)
    {
        if (index >= Friends.GetFriendInfoCount())
        {
            return null;
        }

        ListRow row = list.NewRow(nameof(FriendItem));
        FriendChatItem item = row.Item<FriendChatItem>(made => made.SetOnClick(SetTarget));

        FriendInfo friend = Friends.GetChatFriendInfo(index);
        item.UpdateData(friend, Chat.GetUnReadFriendLen(friend.UserBaseInfo.Uid), _targetFriend);
        return row;
    }
}
