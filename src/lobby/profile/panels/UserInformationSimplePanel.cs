using QaviFramework;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The card that comes when a player's face is pressed.</summary>
public partial class UserInformationSimplePanel : IQaviOpen<int>
{
    private const int FromCard = 3;

    /// <summary>Other panels wait behind the card.</summary>
    private const double LongestWaitSeconds = 3;

    private readonly RankLevelItemNoAniBig rankLevelItem = new();
    private UserProfile? userInfo;
    private int _uid = -1;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static FriendModule Friends => Lobby.GetModule<FriendModule>()!;

    protected override void Initialize()
    {
        rankLevelItem.SetRefrence(RankLevelItemTF);
        this.Listen(EventName.REQ_ADD_FRIEND_SUCCESS, OnReqAddFriendSuccess);
    }

    /// <summary>Nobody's card cannot be shown.</summary>
    protected override GameTask<bool> OnOpen() => GameTask.FromResult(false);

    protected override GameTask<bool> OnOpen(ParamVo param) =>
        param.Get<int>() is >= 0 and var uid ? OnOpen(uid) : GameTask.FromResult(false);

    /// <summary>The card shows when all of it is known.</summary>
    public async GameTask<bool> OnOpen(int uid)
    {
        SetActive(false);
        (userInfo, _uid) = (null, uid);
        bool isDone = false;
        Lobby.GetModule<UserInfoModule>()!.RequestBatchFetchUserInfo(
            [uid],
            reply =>
            {
                userInfo = reply.UserList.FirstOrDefault();
                isDone = true;
            },
            (_, _, _) => isDone = true);
        double giveUp = Clock.UnscaledTime + LongestWaitSeconds;
        await GameTask.Until(() => isDone || Clock.UnscaledTime > giveUp, DestroyToken);
        if (userInfo?.UserBaseInfo is null)
        {
            return false;
        }

        UpdateUserInfo(userInfo);
        SetActive(true);
        return true;
    }

    protected override void OnEventOnClickBGAction() => Close();

    protected override void OnEventOnClickBtnDetailAction()
    {
        Close();
        Lobby.GetModule<UserInfoModule>()!.Visit(_uid);
    }

    protected override void OnEventOnAddFriendAction()
    {
        BtnAddFriendRectTransform.SetActive(false);
        Lobby.RequestAddFriend(_uid, FromCard, null);
    }

    private void OnReqAddFriendSuccess(int uid)
    {
        if (uid == _uid)
        {
            BtnAddFriendRectTransform.SetActive(false);
        }
    }

    private void UpdateUserInfo(UserProfile user)
    {
        int level = user.RankLevel?.Level ?? 0;
        UserNickNameText.Value = user.UserBaseInfo.Nickname;
        UserGenderImage.Sprite = UIUtils.GetGenderSprite(user.UserBaseInfo.Gender);
        rankLevelItem.UpdateData(level);
        RankLevelText.Value = UIUtils.GetRankLevelName(level);
        UIUtils.SetRankNumberUI(user.Rank, RankNumberImage, RankNumberText);
        BtnAddFriendRectTransform.SetActive(!Friends.IsFriend(_uid) && !Friends.IsReceivedRequest(_uid) && _uid != Kernel.Inst.Account!.Uid);

        // During a match nobody leaves for the garage.
        TsfBtnDetails.SetActive(Lobby.GetCurrentState() is not InGameModule);
    }
}
