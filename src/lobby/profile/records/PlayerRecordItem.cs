using System.Globalization;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How one of the team did in a match; a stranger can be asked to become a friend.</summary>
public partial class PlayerRecordItem
{
    private readonly PersonAvatarBaseItem _avatar = new();
    private Action<int>? _onClick;
    private GameRecordDetailInfo? _gameRecordDetailInfo;
    private int _uid;
    private bool _isGray;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    /// <summary>0 to 1: rows fade in.</summary>
    public float Alpha
    {
        set => CanvasGroup.Alpha = value;
    }

    protected override void Initialize() => _avatar.SetRefrence(TsfAvatarItem);

    public void SetOnClick(Action<int> action) => _onClick = action;

    /// <param name="detail">None shows the same once more.</param>
    public void Update(GameRecordDetailInfo? detail)
    {
        _gameRecordDetailInfo = detail ?? _gameRecordDetailInfo;
        if (_gameRecordDetailInfo is not { } shown || DestroyToken.IsCancellationRequested)
        {
            return;
        }

        _uid = shown.UserInfo?.UserBaseInfo?.Uid ?? 0;
        bool isSelf = _uid == Kernel.Inst.Account!.Uid;
        FriendModule friends = Lobby.GetModule<FriendModule>()!;
        TxtAliveTime.Value = DateTimeUtils.ShowTimeSpanStandardText(shown.AliveDurationSec);
        TxtPKWinCount.Value = shown.PkWinTimes.ToString(CultureInfo.InvariantCulture);
        _avatar.UpdateData(isSelf ? Lobby.GetModule<UserInfoModule>()!.User : shown.UserInfo, _uid != 0);
        SetGray(isSelf || friends.IsFriend(_uid) || friends.IsReceivedRequest(_uid));
        BtnFriendAdd.SetActive(_uid != 0 && !isSelf && !friends.IsFriend(_uid));
    }

    public void SetGray(bool isGray)
    {
        _isGray = isGray;
        BtnFriendAdd.GetComponent<TovanImage>()!.Sprite = UIUtils.Picture($"Friend/Atlas/Invite{(isGray ? 2 : 1)}_Friends_R@2x.png");
    }

    protected override void OnEventOnFriendAddAction()
    {
        if (_isGray)
        {
            Tip.Show(Texts.Of("PlayerRecordItem.cs_2"));
        }
        else
        {
            _onClick?.Invoke(_uid);
        }
    }
}
