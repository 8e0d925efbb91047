using System.Globalization;
using Tovan.Core.Extends;
using Tovan.Engine;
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
    private FriendChatItemParts _parts = null!;
    private Action<int>? _onClick;

    public int Uid { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new FriendChatItemParts(transform);
        _avatarStateItem.SetRefrence(_parts.PersonAvatarItem_State.Root);
        _parts.Button.Clicked.Add(() => _onClick?.Invoke(Uid));
    }

    /// <param name="action">Gets the uid.</param>
    public void SetOnClick(Action<int>? action) => _onClick = action;

    public void UpdateData(FriendInfo friend, int unread, int chosen)
    {
        Uid = friend.UserBaseInfo.Uid;
        bool isChosen = Uid == chosen;
        _avatarStateItem.UpdateData(friend, true);
        _parts.Bg.Sprite = UIUtils.GetChatFriendItemBg(isChosen);
        _avatarStateItem.TxtNickname.Colour = isChosen ? s_chosenName : s_others;
        _parts.PersonAvatarItem_State.TxtState.Colour = isChosen ? s_chosenState : s_others;
        _parts.RedPoint_Num.SetActive(unread != 0 && !isChosen);
        _parts.TxtNum.Value = unread.ToString(CultureInfo.InvariantCulture);
    }
}
