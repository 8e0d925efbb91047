using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Who somebody is: face, name and rank.</summary>
public class PersonAvatarBaseItem : UIItem
{
    private static readonly UserBaseInfo s_nobody = new();

    private PersonParts _parts = null!;

    /// <summary>-1 until the card shows somebody.</summary>
    public int Uid { get; private set; } = -1;

    public TovanText TxtNickname => _parts.TxtPlayerName;

    public AvatarItem AvatarItem { get; } = new();

    public RankLevelItem rankLevelItem { get; } = new();

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new PersonParts(transform);
        rankLevelItem.SetRefrence(_parts.RankLevelItem.Root);
        AvatarItem.SetRefrence(_parts.TsfAvatar.Root);
        AvatarItem.SetOnClick(_ => OnOpenUserInfoPanel());
    }

    public void UpdateData(UserProfile? user, bool clickable) => Show(user?.UserBaseInfo ?? s_nobody, user?.RankLevel?.Level ?? 0, clickable);

    public void UpdateData(FriendInfo friend, bool clickable) => Show(friend.UserBaseInfo ?? s_nobody, friend.RankLevel?.Level ?? 0, clickable);

    public virtual void OnOpenUserInfoPanel() => Kernel.Inst.UI!.OpenPanel(PanelName.UserInformationSimplePanel, Uid);

    private void Show(UserBaseInfo player, int level, bool clickable)
    {
        AvatarItem.SetClickable(clickable);
        Uid = player.Uid;
        _parts.ImgGender.Sprite = UIUtils.GetGenderSprite(player.Gender);
        TxtNickname.Value = player.Nickname;
        _parts.TxtQualify.Value = UIUtils.GetRankLevelName(level);
        rankLevelItem.UpdateData(level);
        AvatarItem.UpdateData(player);
    }
}
