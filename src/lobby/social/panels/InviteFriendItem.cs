using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A friend who could come along.</summary>
internal sealed class InviteFriendItem
{
    private readonly PersonAvatarStateItem _avatar = new();
    private readonly TovanImage _button;
    private readonly TovanText _label;
    private long _shownSeconds = -1;

    public InviteFriendItem(Transform view, Action<InviteFriendItem> onClick)
    {
        InviteFriendItemParts parts = new(view);
        _avatar.SetRefrence(parts.PersonAvatarItem_State.Root);
        _button = parts.BtnInvite.GetComponent<TovanImage>()!;
        _label = parts.Label;
        parts.BtnInvite.Clicked.Add(() => onClick(this));
    }

    public int Uid { get; private set; }

    public void UpdateData(FriendInfo friend)
    {
        Uid = friend.UserBaseInfo.Uid;
        _avatar.UpdateData(friend, true);
        _shownSeconds = -1;
        SetTime();
    }

    /// <summary>Nobody is invited again at once; the button counts down.</summary>
    public void SetTime()
    {
        // SPEED: once a frame for each row, but it changes once a second.
        long left = Math.Max(0, Const.InviteForGameCDSec - GamingPeripheralSystem.Instance.GetModule<FriendModule>()!.CheckUidRequestForGameInCD(Uid));
        if (left == _shownSeconds)
        {
            return;
        }

        _shownSeconds = left;
        _button.Sprite = UIUtils.GetInviteForGameBtnImg(left == 0);
        _label.Value = left == 0 ? Texts.Of("InviteFriendPanel.cs_6") : DateTimeUtils.ShowTimeSpanSecToBriefText(left);
    }
}
