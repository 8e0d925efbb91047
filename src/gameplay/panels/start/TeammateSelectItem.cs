using cfg;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A driver of the own team at the choice of the start: whom he follows, and what he can be asked.</summary>
public partial class TeammateSelectItem
{
    private const string Badges = "Assets/Vantorra/Qavi/GamePlay/GameSelectBorn/Sprites/Atlas1/ui_teammate_follow_index_";

    private int thisUid;
    private PlayerModelData? thisData;
    private PlayerModelData? myData;

    public static Sprite? GetSprite(int index) => Kernel.Inst.Assets!.Load<Sprite>($"{Badges}{index}.png");

    /// <summary>Once, right after the row has been made.</summary>
    public void SetPlayer(int uid)
    {
        thisUid = uid;
        thisData = DataUtils.GetPlayer(uid);
        myData = DataUtils.MyData;
        for (int i = 0; i < TeamIndexBg.ChildCount; i++)
        {
            TeamIndexBg.GetChild(i).SceneObject.SetActive(thisData?.Index.Value == i + 1);
        }

        bool isSelf = thisData == myData;
        ViewSelf.SceneObject.SetActive(isSelf);
        ViewOther.SceneObject.SetActive(!isSelf);
        if (isSelf)
        {
            BtnOneKeyInvite.Clicked.Add(static () => GameLogicConnection.Inst?.RequestInviteFollow(
                0, true, static () => Tip.Show(GameTipType.MeInviteFollow, ""), static () => Tip.Show(Texts.Of("TeammateSelectItem.Busy"))));
        }
        else
        {
            BtnFollow.Clicked.Add(() => Follow(thisUid));
            BtnUnFollow.Clicked.Add(static () => Follow(0));

            // One of the two shows: the number of his seat joins him, and leaves him again.
            int seat = (thisData?.Index.Value ?? 0) - 1;
            HudKeys.GiveNumber(BtnFollow, seat, FollowCap);
            HudKeys.GiveNumber(BtnUnFollow, seat, UnFollowCap);

            BtnInvite.Clicked.Add(() => GameLogicConnection.Inst?.RequestInviteFollow(
                thisUid, false, static () => Tip.Show(Texts.Of("TeammateSelectItem.Invited")), static () => Tip.Show(Texts.Of("TeammateSelectItem.Busy"))));
        }

        ShowName();
        UpdateFollowItem();
    }

    public void UpdateTeammateFollow() => UpdateFollowItem();

    protected override void OnUpdate(float dt) => ShowName();

    private static void Follow(int uid) =>
        GameLogicConnection.Inst?.RequestSetFollow(uid, false, null, static error => Tip.Show(Texts.Of(error)));

    private static PlayerModelData? TargetOf(PlayerModelData? player) =>
        player is { BornFollowTarget.Value: not 0 and var target } ? DataUtils.GetPlayer(target) : null;

    /// <summary>The name comes later than the row.</summary>
    private void ShowName()
    {
        if (thisData is not null && TeamNameText.Value != thisData.Nickname)
        {
            TeamNameText.Value = thisData.Nickname;
        }
    }

    private void UpdateFollowItem()
    {
        PlayerModelData? mine = TargetOf(myData);
        if (thisData == myData)
        {
            BtnOneKeyInvite.IsInteractable = mine is null;
            ShowBadge(mine);
            return;
        }

        // Whoever follows the same driver as I do, or me, cannot be followed or asked.
        PlayerModelData? his = TargetOf(thisData);
        bool isFollowed = his is null && mine is not null && mine == thisData;
        bool isFree = his is null ? !isFollowed : his != myData && his != mine;
        ShowBadge(his);
        BtnFollow.SceneObject.SetActive(!isFollowed);
        BtnFollow.IsInteractable = isFree;
        BtnInvite.IsInteractable = isFree;
        BtnUnFollow.SceneObject.SetActive(isFollowed);
        BtnUnFollow.IsInteractable = isFollowed;
    }

    private void ShowBadge(PlayerModelData? followed)
    {
        FollowedTeamIndexText.Value = followed?.Index.ToString() ?? "";
        if (followed is not null)
        {
            FollowedTeamIndexBg.Sprite = GetSprite(followed.Index);
        }

        FollowedTeamIndexBg.SceneObject.SetActive(followed is not null);
    }
}
