using System.Globalization;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.TovanUIExtend;
using Vantorra.Logic.GamingPeripheralSystem.Runtime.Chat;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The chat: a sheet beside the hall or the road, with a page for each channel.</summary>
public partial class ChatPanel
{
    private const string FromFreeRoam = PanelName.GameFreeRoamPanel;
    private const string Text = "普通聊天信息";
    private const string Written = "手动输入";
    private const string Chosen = "快捷短语";

    private const float RefreshSeconds = 2;
    private const double LeavingSeconds = 0.1;
    private const int FramesBeforeHiding = 10;

    private readonly WorldChatListBanner _worldBanner = new();
    private readonly FriendChatListBanner _friendBanner = new();
    private readonly RoomChatListBanner _roomBanner = new();
    private readonly SendTextBoxWorld _worldSendBox = new();
    private readonly SendTextBoxBaseItem _friendSendBox = new();
    private readonly SendTextBoxBaseItem _roomSendBox = new();
    private ChatTabList? _tabList;
    private ChatListBanner? _curChannelBanner;
    private bool _inFreeRoam;
    private bool _isFromFreeRoam;
    private float _refreshIn;
    private int _shownWait = -1;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static ChatModule Chat => Lobby.GetModule<ChatModule>()!;

    private static UserInfoModule Profile => Lobby.GetModule<UserInfoModule>()!;

    protected override void Initialize()
    {
        _inFreeRoam = Lobby.GetCurrentState() is InGameModule;
        InitChatBanner(_worldBanner, TsfChatListBanner, WorldBox, _worldSendBox, TsfSendBoxWorld);
        InitChatBanner(_friendBanner, TsfFriendChatListBanner, FriendBox, _friendSendBox, TsfSendTextBoxBaseItem);
        InitChatBanner(_roomBanner, TsfChatListBanner, RoomBox, _roomSendBox, TsfSendTextBoxBaseItem);
        _friendBanner.BindFriendSendBoxBg(FriendBox);
        _friendBanner.Chosen = _friendSendBox.BeginEdit;
        _worldSendBox.SetOnClick(SendWorldMsg);
        _worldSendBox.SetOnQuickMsg(SendShortMsg);
        _friendSendBox.SetOnClick(SendPrivateMsg);
        _roomSendBox.SetOnClick(SendRoomMsg);
        if (!_inFreeRoam)
        {
            OwnerGameObject.AddComponent<HiddenOtherPanel>().frameForWait = FramesBeforeHiding;
        }
    }

    protected override GameTask<bool> OnOpen() => Open(Chat.GetLastSavedChannel());

    /// <param name="param">Names channel, friend and opener.</param>
    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Data is not IReadOnlyDictionary<string, string> wish)
        {
            return OnOpen();
        }

        _isFromFreeRoam = wish.GetValueOrDefault(Const.CHAT_PANEL_PARAM_OPENSOURCE) == FromFreeRoam;
        GameTask<bool> opening = Open(Enum.TryParse(wish.GetValueOrDefault(Const.CHAT_PANEL_PARAM_CHANNEL), out ChatChannel channel) ? channel : Chat.GetLastSavedChannel());
        if (channel == ChatChannel.Friend && int.TryParse(wish.GetValueOrDefault(Const.CHAT_PANEL_PARAM_TARGETFRIEND), NumberStyles.None, CultureInfo.InvariantCulture, out int friend))
        {
            _friendBanner.ClickFriend(friend);
        }

        return opening;
    }

    protected override void OnUpdate(float dt)
    {
        int wait = Math.Max(0, (int)MathF.Ceiling(Chat.GetSendWorldMsgCD()));
        if (wait != _shownWait)
        {
            _worldSendBox.UpdateSendCD(_shownWait = wait);
        }

        _refreshIn -= dt;
        if (_refreshIn <= 0)
        {
            _refreshIn = RefreshSeconds;
            Profile.WorldChatMember.FectchNotFindAndClear(() =>
            {
                if (!DestroyToken.IsCancellationRequested && _curChannelBanner is { } list)
                {
                    list.UpdateData(list.IsAtBottom(), _inFreeRoam);
                }
            });
        }
    }

    /// <summary>The lobby may have ended before its screens.</summary>
    protected override void OnDisable() => Lobby?.GetModule<ChatModule>()?.SaveFriendMsgInfo();

    protected override void OnEventOnCloseAction() => Leave().Forget();

    private void InitChatBanner(ChatListBanner list, Transform listTemplate, Transform place, SendTextBoxBaseItem box, Transform boxTemplate)
    {
        Transform made = SceneObject.Instantiate(listTemplate.SceneObject, place.Parent).Transform;
        made.SetAsFirstSibling();
        list.SetRefrence(made);
        box.SetRefrence(SceneObject.Instantiate(boxTemplate.SceneObject, place).Transform);
        box.CommonInputBox.InputField.Ended.Add(_ => OnWritten(box));
    }

    /// <summary>Enter sends and leaves room for the next line; one Escape is enough for line and chat.</summary>
    private void OnWritten(SendTextBoxBaseItem box)
    {
        if (Input.WentDown(Key.Enter))
        {
            box.BeginEdit();
        }
        else if (Input.WentDown(Key.Escape))
        {
            Leave().Forget();
        }
    }

    private GameTask<bool> Open(ChatChannel channel)
    {
        // A match goes on beside the sheet; the hall only leaves its picture.
        TsfMask.SetActive(!_inFreeRoam);
        TsfFreeroamMask.SetActive(_inFreeRoam);
        if (_tabList is null)
        {
            // Whoever opens the chat once more finds it as it is.
            _tabList = new ChatTabList(TsfTabList, TsfTabItem);
            AddTab(_tabList, "HallPanel_27", TsfWorld, ChatChannel.World, _worldBanner, _worldSendBox);
            AddTab(_tabList, "ChatPanel.cs_1", TsfFriend, ChatChannel.Friend, _friendBanner, _friendSendBox);
            AddTab(_tabList, _isFromFreeRoam ? "HallPanel_5" : "GameHUDTeamPanel_17", TsfRoom, ChatChannel.Room, _roomBanner, _roomSendBox);
        }

        _tabList.SelectTab(channel);

        // Names and faces may have changed since they were last seen; the next refresh shows it.
        Profile.UpdateAllChatMemberInfo(() => _refreshIn = 0);
        return GameTask.FromResult(true);
    }

    private void AddTab(ChatTabList tabs, string title, Transform page, ChatChannel channel, ChatListBanner list, SendTextBoxBaseItem box) => tabs.AddTabItem(Texts.Of(title), page, channel, () =>
    {
        Chat.SetCurChannel(channel);
        _curChannelBanner = list;
        list.UpdateData(true, _inFreeRoam);
        Chat.SaveFriendMsgInfo();
        box.BeginEdit();
    });

    private async GameTask Leave()
    {
        CloseAnim.Enabled = true;
        await GameTask.Delay(LeavingSeconds, DestroyToken);
        Close();
    }

    private void SendWorldMsg(string text) => Chat.SendWorldMsg(text, (isSent, _) =>
    {
        ChatTrack.Sent("世界", Text, Written, text, isSent, _isFromFreeRoam);
        EndSending(isSent, text, _worldSendBox, _worldBanner);
    });

    private void SendShortMsg(int phrase) => Chat.SendShortMsg(phrase, (isSent, _) =>
    {
        ChatTrack.Sent("世界", Text, Chosen, phrase.ToString(CultureInfo.InvariantCulture), isSent, _isFromFreeRoam);
        if (!isSent)
        {
            Qavi.Tip.Show(Texts.Of("ChatPanel.NotSent"));
        }

        ShowNewest(_worldBanner);
    });

    private void SendPrivateMsg(string text)
    {
        int friend = _friendBanner.GetTargetFriend();
        Chat.SendPrivateMsg(text, friend, (isSent, code) =>
        {
            ChatTrack.Sent("私聊", Text, Written, null, isSent, _isFromFreeRoam, friend);
            EndSending(isSent, text, _friendSendBox, _friendBanner, code == ChatConst.CHAT_DSRSP_CODE_NOTFRIEND ? "ChatPanel.Friend.cs_3" : "ChatPanel.NotSent");
        });
    }

    private void SendRoomMsg(string text) => Chat.SendRoomMsg(text, (isSent, _) =>
    {
        ChatTrack.Sent(_isFromFreeRoam ? "房间" : "队伍", Text, Written, text, isSent, _isFromFreeRoam);
        EndSending(isSent, text, _roomSendBox, _roomBanner);
    });

    private void EndSending(bool isSent, string text, SendTextBoxBaseItem box, ChatListBanner list, string complaint = "ChatPanel.NotSent")
    {
        if (!isSent)
        {
            Qavi.Tip.Show(Texts.Of(complaint));
            if (!DestroyToken.IsCancellationRequested)
            {
                box.GiveBack(text);
            }
        }

        ShowNewest(list);
    }

    private void ShowNewest(ChatListBanner list)
    {
        if (!DestroyToken.IsCancellationRequested)
        {
            list.UpdateData(true, _inFreeRoam);
        }
    }
}
