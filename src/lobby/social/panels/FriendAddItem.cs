using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Somebody whom the search has found.</summary>
public sealed class FriendAddItem : UIItem
{
    private readonly PersonAvatarBaseItem _avatar = new();
    private TovanImage? _addBtnImg;
    private Action<FriendAddItem>? _onClick;
    private AddFriendState _addState = AddFriendState.CanAddFriend;

    public int Uid { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        FriendAddItemParts parts = new(transform);
        _avatar.SetRefrence(parts.PersonAvatarBaseItem.Root);
        _addBtnImg = parts.BtnAdd.GetComponent<TovanImage>();
        parts.BtnAdd.Clicked.Add(OnClickAdd);
    }

    public void UpdateData(UserProfile user)
    {
        base.UpdateData(user);
        Uid = user.UserBaseInfo.Uid;
        _avatar.UpdateData(user, true);
        _addState = GamingPeripheralSystem.Instance.GetModule<FriendModule>()!.GetAddFriendBtnState(Uid);
        SetGray(_addState != AddFriendState.CanAddFriend);
        _addBtnImg.SetActive(_addState != AddFriendState.Friend);
    }

    public void SetClick(Action<FriendAddItem>? action) => _onClick = action;

    public void SetGray(bool isGray) => _addBtnImg!.Sprite = UIUtils.Picture($"Friend/Atlas/Invite{(isGray ? 2 : 1)}_Friends_R@2x.png");

    private void OnClickAdd()
    {
        switch (_addState)
        {
            case AddFriendState.FullFriend:
                Tip.Show(Texts.Of("FriendRequestPanel.cs_1"));
                break;
            case AddFriendState.FriendReqSending:
                Tip.Show(Texts.Of("FriendPanel.cs_5"));
                break;
            default:
                _onClick?.Invoke(this);
                break;
        }
    }
}
