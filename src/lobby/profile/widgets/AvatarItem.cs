using System.Globalization;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A player's face, which can be pressed.</summary>
public sealed class AvatarItem
{
    private Action<AvatarItem>? _onClick;

    public TovanImage HeadIcon { get; private set; } = null!;

    public TovanButton Btn { get; private set; } = null!;

    public int Uid { get; private set; }

    public void SetRefrence(Transform transform)
    {
        FaceParts parts = new(transform);
        (HeadIcon, Btn) = (parts.ImgAvatar, parts.BtnPersonInfo);
        Btn.Clicked.Add(OnClick);
    }

    public void SetOnClick(Action<AvatarItem>? action) => _onClick = action;

    public void OnClick() => _onClick?.Invoke(this);

    public void SetClickable(bool clickable) => Btn.SetActive(clickable);

    public void UpdateData(UserBaseInfo user) => UpdateData(user.Uid, user.HeadImg);

    /// <summary>A number is one of the faces that everybody can choose; anything else is the player's own.</summary>
    public void UpdateData(int uid, string headImg)
    {
        Uid = uid;

        // Whoever is not known yet has no face, rather than somebody else's.
        HeadIcon.SetActive(uid != 0);
        HeadIcon.Sprite = int.TryParse(headImg, NumberStyles.Integer, CultureInfo.InvariantCulture, out int id)
            ? UIUtils.GetConfigHeadIcon(id)
            : UIUtils.GetUserCachedAvatar(uid);
    }

    public void UpdateData(int uid) => HeadIcon.Sprite = UIUtils.GetUserCachedAvatar(uid);
}
