using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Who somebody is: face, name and rank.</summary>
public class PersonAvatarBaseItem : UIItem
{
    private static readonly UserBaseInfo s_nobody = new();

    private TovanImage? _gender;
    private TovanText? _rankName;

    /// <summary>-1 until the card shows somebody.</summary>
    public int Uid { get; private set; } = -1;

    public TovanText? TxtNickname { get; private set; }

    public AvatarItem AvatarItem { get; } = new();

    public RankLevelItem rankLevelItem { get; } = new();

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        TxtNickname = transform.GetComponentFromChild<TovanText>("TxtPlayerName");
        _gender = transform.GetComponentFromChild<TovanImage>("ImgGender");
        _rankName = transform.GetComponentFromChild<TovanText>("Qualify/TxtQualify");
        if (transform.Find("Qualify/RankLevelItem") is { } badge)
        {
            rankLevelItem.SetRefrence(badge);
        }

        if (transform.Find("TsfAvatar") is { } face)
        {
            AvatarItem.SetRefrence(face);
            AvatarItem.SetOnClick(_ => OnOpenUserInfoPanel());
        }
    }

    public void UpdateData(UserProfile? user, bool clickable) => Show(user?.UserBaseInfo ?? s_nobody, user?.RankLevel?.Level ?? 0, clickable);

    public void UpdateData(FriendInfo friend, bool clickable) => Show(friend.UserBaseInfo ?? s_nobody, friend.RankLevel?.Level ?? 0, clickable);

    public virtual void OnOpenUserInfoPanel() => Kernel.Inst.UI!.OpenPanel(PanelName.UserInformationSimplePanel, Uid);

    private void Show(UserBaseInfo player, int level, bool clickable)
    {
        AvatarItem.SetClickable(clickable);
        Uid = player.Uid;
        if (_gender)
        {
            _gender.Sprite = UIUtils.GetGenderSprite(player.Gender);
        }

        if (TxtNickname)
        {
            TxtNickname.Value = player.Nickname;
        }

        if (_rankName)
        {
            _rankName.Value = UIUtils.GetRankLevelName(level);
        }

        rankLevelItem.UpdateData(level);
        AvatarItem.UpdateData(player);
    }
}
