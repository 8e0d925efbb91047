using Pb;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A friend in the list, and what one can do with a friend.</summary>
public sealed class FriendItem : UIItem
{
    /// <summary>Of the button that leads to him, as long as it leads nowhere; pressed, it says why.</summary>
    private const float FaintAlpha = 0.3f;

    private readonly PersonAvatarStateItem _avatar = new();
    private FriendItemParts _parts = null!;
    private Action<FriendItem>? _onClick;
    private FriendInfo? _friendInfo;

    public int Uid { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new FriendItemParts(transform);
        _avatar.SetRefrence(_parts.PersonAvatarStateItem.Root);
        _parts.BtnDelete.Clicked.Add(OnClick);
        _parts.BtnChat.Clicked.Add(OnClickChat);
        _parts.BtnJoinRoom.Clicked.Add(OnClickJoinRoom);
    }

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        if (data is FriendInfo friend)
        {
            _friendInfo = friend;
            Uid = friend.UserBaseInfo.Uid;
            _avatar.UpdateData(friend, true);
            _parts.BtnJoinRoom.SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = WhyNotJoin(friend) is null ? 1 : FaintAlpha;
            int unread = GamingPeripheralSystem.Instance.GetModule<ChatModule>()!.GetUnReadFriendLen(Uid);
            _parts.News.SetActive(unread > 0);
            _parts.NewsCount.Value = ChatListBanner.UpTo99(unread);
        }
    }

    public void SetDeleteMode(bool isDeleting) => _parts.BtnDelete.SetActive(isDeleting);

    public void SetClick(Action<FriendItem>? action) => _onClick = action;

    public void OnClick() => _onClick?.Invoke(this);

    /// <summary>Follows the friend into a match.</summary>
    public void OnClickJoinRoom()
    {
        string? complaint = Kernel.Inst.GetModule<IGamePlay>()?.GetPlayerUidsInRoom().Count > 1 ? "FriendPanel.cs_6" : WhyNotJoin(_friendInfo);
        if (complaint is not null)
        {
            Tip.Show(Texts.Of(complaint));
            return;
        }

        int uid = Uid;
        Kernel.Inst.UI!.OpenPanel(PanelName.CommonConfirmPanel, new CommonConfirmParam
        {
            Title = Texts.Of("LoginPanel_5"),
            Content = Texts.Of("FriendPanel.cs_10", _friendInfo!.UserBaseInfo.Nickname),
            ConfirmCallback = () => Kernel.Inst.GetModule<ILogicNetwork>()!.GetGameCenterConnection().RequestJoinRoomByUid(uid, false, "", null, static code =>
            {
                if (code == Const.ErrorCodeTeamIsFull)
                {
                    Tip.Show(Texts.Of("FriendPanel.cs_9"));
                }
            }),
        });
    }

    private static string? WhyNotJoin(FriendInfo? friend) => friend?.PlayerState switch
    {
        not { State: (int)UserIdleBusyState.InGaming, GameMode: not (int)GameMode.Tutorial } => "FriendPanel.cs_7",
        { GameMode: var mode } when ((GameMode)mode).IsRanking() => "FriendPanel.cs_8",
        _ => null,
    };

    private void OnClickChat() => Kernel.Inst.UI!.OpenPanel(PanelName.ChatPanel, new Dictionary<string, string>
    {
        [Const.CHAT_PANEL_PARAM_TARGETFRIEND] = Uid.ToString(System.Globalization.CultureInfo.InvariantCulture),
        [Const.CHAT_PANEL_PARAM_CHANNEL] = nameof(ChatChannel.Friend),
        [Const.CHAT_PANEL_PARAM_OPENSOURCE] = PanelName.FriendPanel,
    });
}
