using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One of the faces that a player can choose.</summary>
public sealed class SelectAvatarItem
{
    /// <summary>Stands for a picture that has no name yet.</summary>
    internal const string NewPicture = "0";

    private readonly AvatarItem _avatarItem = new();
    private readonly AvatarItemParts _parts;
    private Action<SelectAvatarItem>? _avatarSelectAction;

    public SelectAvatarItem(Transform transform)
    {
        _parts = new AvatarItemParts(transform);
        _avatarItem.SetRefrence(_parts.TsfAvatar.Root);
        _avatarItem.SetOnClick(_ => _avatarSelectAction?.Invoke(this));
    }

    public string HeadImg { get; private set; } = "";

    public void SetOnClick(Action<SelectAvatarItem> action) => _avatarSelectAction = action;

    public void UpdateData(string headImg, Sprite? sprite)
    {
        HeadImg = headImg;
        _avatarItem.HeadIcon.Sprite = sprite;
    }

    public void UpdateData(int uid, string headImg)
    {
        HeadImg = headImg;
        _avatarItem.UpdateData(uid, headImg);
    }

    /// <summary>The cell that takes a picture from outside.</summary>
    public void UpdateAdd() => UpdateData(NewPicture, UIUtils.GetSpriteAdd());

    /// <param name="headImg">The one that is chosen now.</param>
    public void ShowState(string headImg)
    {
        _parts.ImgUsing.SetActive(HeadImg == GamingPeripheralSystem.Instance.GetModule<UserInfoModule>()!.UserBaseInfo?.HeadImg);
        _parts.ImgState.SetActive(HeadImg == headImg);
    }
}
