using System.Globalization;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A friend to write to.</summary>
public sealed class FriendChatItem : UIItem
{
    private static readonly Colour s_chosenName = Colour.Parse("#1D1917");
    private static readonly Colour s_chosenState = Colour.Parse("#080807");
    private static readonly Colour s_others = Colour.Parse("#B8B8B8");

    private readonly PersonAvatarStateItem _avatarStateItem = new();
    private Transform RedPoint = null!;
    private TovanText RedPointTxt = null!;
    private TovanText? _state;
    private Image ImgBg = null!;
    private Action<int>? _onClick;

    public int Uid { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _avatarStateItem.SetRefrence(transform.Find("PersonAvatarItem_State")!);
        _state = transform.GetComponentFromChild<TovanText>("PersonAvatarItem_State/ImgState/TxtState");
        RedPoint = transform.Find("RedPoint_Num")!;
        RedPointTxt = RedPoint.GetComponentFromChild<TovanText>("TxtNum")!;
        ImgBg = transform.GetComponentFromChild<Image>("Bg")!;
        transform.GetComponentFromChild<TovanButton>("Button")!.Clicked.Add(() => _onClick?.Invoke(Uid));
    }

    /// <param name="action">Gets the uid.</param>
    public void SetOnClick(Action<int>? action) => _onClick = action;

    public void UpdateData(FriendInfo friend, int unread, int chosen)
    {
        Uid = friend.UserBaseInfo.Uid;
        bool isChosen = Uid == chosen;
        _avatarStateItem.UpdateData(friend, true);
        ImgBg.Sprite = UIUtils.GetChatFriendItemBg(isChosen);
        _avatarStateItem.TxtNickname!.Colour = isChosen ? s_chosenName : s_others;
        if (_state)
        {
            _state.Colour = isChosen ? s_chosenState : s_others;
        }

        RedPoint.SetActive(unread != 0 && !isChosen);
        RedPointTxt.Value = unread.ToString(CultureInfo.InvariantCulture);
    }
}
