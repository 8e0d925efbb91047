using System.Globalization;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tip = Qavi.Tip;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The hall's face: who one is, which race it will be, and the button that starts it.</summary>
public partial class HallPanel
{
    private const int SoloRanked = 100021;
    private const int FreeRoamRoom = 100003;

    private Button _match = null!;
    private RectTransform _matching = null!;
    private Text _matchingTime = null!;
    private int _shownSeconds = -1;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static HallModule Hall => Lobby.GetModule<HallModule>()!;

    private static CommonModule Common => Lobby.GetModule<CommonModule>()!;

    private static IGamePlay? Play => Core.Core.Inst.GetModule<IGamePlay>();

    protected override void Initialize()
    {
        _match = Part<Button>("Match/BtnMatch");
        _matching = Part<RectTransform>("Match/BtnMatch/Matching");
        _matchingTime = Part<Text>("Match/BtnMatch/Matching/TxtCount");
        _match.Clicked.Add(OnClickStartMatch);
        Part<Button>("Match/BtnMatch/Matching/BtnCancelMatching").Clicked.Add(OnClickCancelMatch);
        Part<Button>("Mode/BtnMode").Clicked.Add(static () => Core.Core.Inst.UI!.OpenPanel(PanelName.SelectModePanel));
        Part<Button>("Invite/BtnInvite").Clicked.Add(static () => Core.Core.Inst.UI!.OpenPanel(PanelName.InviteFriendPanel));
    }

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(UIEventName.UpdateUserInfo, ShowSelf);
        this.ListenWhileEnabled(UIEventName.UpdateRoomInfo, ShowRoom);
        this.ListenWhileEnabled(UIEventName.UpdateMatchState, ShowMatching);
        ShowSelf();
        ShowRoom();
    }

    protected override void OnUpdate(float dt)
    {
        if (!Common.IsMatching || Common.BeginMatchMs == 0)
        {
            return;
        }

        int seconds = Math.Max(0, (int)((TimeUtil.GetServerTimestamp() - Common.BeginMatchMs) / 1000));
        if (seconds != _shownSeconds)
        {
            _shownSeconds = seconds;
            _matchingTime.Value = $"{seconds / 60:00}:{seconds % 60:00}";
        }
    }

    protected override void OnEventOnSettingsAction() => Core.Core.Inst.UI!.OpenPanel(PanelName.SettingsPanel);

    protected override void OnEventOpenGrarageAction() => Lobby.EnterState<CarGarageModule>();

    protected override void OnEventOpenFriendAction() => Lobby.EnterState<FriendModule>();

    protected override void OnEventOpenRankingAction() => Lobby.EnterState<RankingModule>();

    protected override void OnEventOpenUserInfoAction() => Lobby.EnterState<UserInfoModule>();

    protected override void OnEventOnBtnSignClickAction() => Core.Core.Inst.UI!.OpenPanel(PanelName.SignPanel);

    protected override void OnEventOnBtnQuestionClickAction() => Core.Core.Inst.UI!.OpenPanel(PanelName.QuestionPanel);

    protected override void OnEventOnBtnFeedbackClickAction() => Core.Core.Inst.UI!.OpenPanel(PanelName.FeedbackPanel);

    protected override void OnEventOnOpenWorldChatAction() => Core.Core.Inst.UI!.OpenPanel(PanelName.ChatPanel);

    private T Part<T>(string path) where T : Component => TsfMatchPK.Find(path)!.GetComponent<T>()!;

    private void ShowSelf()
    {
        UserInfoModule profile = Lobby.GetModule<UserInfoModule>()!;
        if (profile.UserBaseInfo is not { } self)
        {
            return;
        }

        Transform card = TsfUser.Find("PersonAvatarItem_Rank")!;
        card.Find("TxtPlayerName")!.GetComponent<Text>()!.Value = self.Nickname;
        if (int.TryParse(self.HeadImg, NumberStyles.None, CultureInfo.InvariantCulture, out int avatar) && Lobby.GetConfigAvatar(avatar) is { } face)
        {
            card.Find("TsfAvatar/ImgAvatar")!.GetComponent<Image>()!.Sprite = face;
        }

        OwnerRectTransform.Find("TxtUid")!.GetComponent<Text>()!.Value = $"UID:{self.Uid}";
        Lobby.HallManager.hallCarDisplays.Show();
    }

    private void ShowRoom()
    {
        Part<Text>("Mode/BtnMode/Txtmode").Value = UIUtils.GetModeNameWithoutSize(Hall.CurGameMode == 0 ? SoloRanked : Hall.CurGameMode);
        ShowMatching();
    }

    private void ShowMatching()
    {
        _matching.SceneObject.SetActive(Common.IsMatching);
        MatchBtnUITipRectTransform.SceneObject.SetActive(!Common.IsMatching);
        _shownSeconds = -1;
    }

    /// <summary>The owner starts the search, once everybody is ready; the others say that they are.</summary>
    private void OnClickStartMatch()
    {
        if (Common.IsMatching || Common.IsWaitingStart || Play?.RoomInfo is not { } room)
        {
            return;
        }

        int self = Core.Core.Inst.Account!.Uid;
        if (!Hall.IsLeader(self))
        {
            Core.Core.Inst.GetModule<ILogicNetwork>()!.GetGameCenterConnection().RequestReady(!Hall.IsReady(self), null);
        }
        else if (!Hall.IsAllReady())
        {
            Tip.Show(Texts.Of("HallPanel.MatchPK.cs_4"));
        }
        else
        {
            Hall.MatchRace(static () => { }, static () => Tip.Show(Texts.Of("HallPanel.MatchPK.cs_2")));
        }
    }

    private static void OnClickCancelMatch() => Hall.CancelMatch(static (isCancelled, _) =>
    {
        if (isCancelled)
        {
            Core.Core.Event.Invoke(UIEventName.CancelMatchPush, 0);
        }
    });
}
