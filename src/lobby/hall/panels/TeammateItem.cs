/*
 * Fills one seat card with name, rank, leader and ready marks and voice state, and carries out its
 * menu: profile, kick, hand over the lead, or leave. UpdateData is the way in for a changed seat;
 * it sets Uid, which the later lookups and menu actions rely on, then refreshes name and rank and
 * closes the menu. Kicking and leaving pass through a confirm panel and then AfterMatching, which
 * first ends a running search.
 */
using System.Globalization;
using System.Numerics;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One seat of the room: who sits there, and what can be done about it.</summary>
public partial class TeammateItem
{
    private const float CaptionSize = 20;
    private const float ArabicCaptionSize = 28;

    /// <summary>Where the car of each seat stands, seen from its card.</summary>
    private static readonly Vector2[] pendingPos = [new(30, -223), new(124, -142), new(49, -188), new(87, -154)];

    private readonly RankLevelItem _rankLevel = new();
    private bool _isPending;

    public int Uid { get; private set; }

    /// <summary>As the voice service knows the player.</summary>
    public string UidStr { get; private set; } = "";

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static HallModule Hall => Lobby.GetModule<HallModule>()!;

    private static UserInfoModule Profile => Lobby.GetModule<UserInfoModule>()!;

    private static GameCenterConnection? Connection => Kernel.Inst.GetModule<ILogicNetwork>()?.GetGameCenterConnection();

    private bool IsOwnSeat => Uid == Kernel.Inst.Account!.Uid;

    protected override void Initialize() => _rankLevel.SetRefrence(TsfRankLevel);

    public void UpdateData(int uid, string? nickname, bool isLeader, bool isReady, bool ImLeader, bool isPending)
    {
        Txtname.Value = nickname ?? "";
        // A uid of 0 keeps the player known before, and the lookups below go on using him.
        if (uid != 0)
        {
            Uid = uid;
            UidStr = uid.ToString(CultureInfo.InvariantCulture);
        }

        TsfImgLeader.SetActive(isLeader);
        TsfImgReady.SetActive(isReady && !isLeader);
        TsfBtnApplyLeader.SetActive(ImLeader && !isLeader);
        TsfBtnKickout.SetActive(ImLeader && !isLeader);
        // This must be set before CloseSecondPanel at the end, because ShowMenu reads it to decide
        // whether the pending icon shows.
        _isPending = isPending;
        // The text is written for every seat, pending or not, since it can only be seen while
        // TsfPendingIcon is shown.
        TxtPending.Value = Describe(Kernel.Inst.GetModule<IGamePlay>()?.GetAbsence(Uid) ?? Absence.None);
        TxtCaptain.Size = TxtReady.Size = UIUtils.IsCurLangArbic() ? ArabicCaptionSize : CaptionSize;
        UpdateUserInfoData();
        CloseSecondPanel();
    }

    /// <summary>Where somebody is who is not here.</summary>
    public static string Describe(Absence absence) => Texts.Of(absence switch
    {
        Absence.InMatch => "TeammateItem.InMatch",
        Absence.InLessons => "TeammateItem.InLessons",
        _ => "TeammateItem.Away",
    });

    /// <summary>Name and rank, as soon as the player is known.</summary>
    public void UpdateUserInfoData()
    {
        ShowRankLevel();
        if (Profile.GetRoomPlayerNickname(Uid) is { Length: > 0 } name)
        {
            ShowPlayer(name);
            return;
        }

        // A name that is not known yet is fetched, and the name given to UpdateData stays until
        // then. The callback reads Uid when it runs, so if the seat has changed hands meanwhile,
        // it looks up whoever sits there now. The card may also be gone by that time, hence the
        // check.
        Profile.TeamMember.FectchNotFindAndClear(() =>
        {
            if (!DestroyToken.IsCancellationRequested)
            {
                ShowPlayer(Profile.GetRoomPlayerNickname(Uid));
            }
        });
    }

    public void UpdateVoiceState(bool isInVoiceRoom, bool isSpeaking)
    {
        ImgMicorphone.SetActive(isInVoiceRoom);
        ImgVoiceSpeaking.SetActive(isSpeaking);
    }

    public void SetPendingPos(int index)
    {
        // There are four places, 0 to 3; from index 4 on the icon stays where it is.
        if (index < pendingPos.Length)
        {
            TsfPendingIcon.AnchoredPosition = pendingPos[index];
        }
    }

    /// <summary>
    /// In spite of the name, true shows the rank badge and false hides it.
    /// </summary>
    public void CloseRankLevel(bool rank) => TsfRankLevel.SetActive(rank);

    public void CloseSecondPanel() => ShowMenu(isOpen: false);

    /// <summary>The player goes on in a room of his own.</summary>
    public static void RequestExitRoom() => Connection?.RequestExitRoom(static isOut =>
    {
        if (!isOut)
        {
            Tip.Show(Texts.Of("TeammateItem.CannotLeave"));
        }
    });

    protected override void OnEventOnDropDownAction()
    {
        // On the player's own card the arrow opens no menu but asks whether he wants to leave the
        // room.
        if (IsOwnSeat)
        {
            Ask("TeammateItem.cs_1", static () => AfterMatching(RequestExitRoom));
            return;
        }

        ShowMenu(isOpen: !Tsflayout.SceneObject.ActiveSelf);
    }

    protected override void OnEventOnProfileAction() => Kernel.Inst.UI!.OpenPanel(PanelName.UserInformationSimplePanel, Uid);

    protected override void OnEventOnKickOutAction()
    {
        // The uid is copied before asking. UpdateData may put somebody else in this seat while the
        // question is open, and the kick must still hit the player it was asked about.
        int uid = Uid;
        Ask("TeammateItem.cs_3", () => AfterMatching(() => Hall.KickOutTeammate(uid, static (_, _) => { })));
    }

    protected override void OnEventOnApplyLeaderAction()
    {
        // Copied for the same reason as in the kick. A running search is not cancelled here, and
        // the room is announced as changed only after the hand-over has succeeded.
        int uid = Uid;
        Ask("TeammateItem.cs_2", () => Connection?.RequestChangeRoomOwner(uid, static (isDone, _) =>
        {
            if (isDone)
            {
                Kernel.Event.Invoke(UIEventName.UpdateRoomInfo);
            }
            else
            {
                Tip.Show(Texts.Of("TeammateItem.CannotHandOver"));
            }
        }));
    }

    private static void Ask(string key, Action yes) =>
        Kernel.Inst.UI!.OpenPanel(PanelName.CommonConfirmSmallPanel, new CommonConfirmSmallPanelParam { Content = Texts.Of(key), ConfirmCallback = yes });

    /// <summary>Whatever the search says to its end, what was asked for is done.</summary>
    private static void AfterMatching(Action next)
    {
        // During a search the action waits for the callback of CancelMatch; otherwise it runs at
        // once, before this method returns.
        if (Lobby.GetModule<CommonModule>()!.IsMatching)
        {
            Hall.CancelMatch((_, _) => next());
        }
        else
        {
            next();
        }
    }

    private void ShowPlayer(string name)
    {
        Txtname.Value = name;
        _rankLevel.UpdateData(Profile.GetRoomPlayerRankLevel(Uid));
    }

    /// <summary>
    /// The badge depends on the mode and not on the player, so it is hidden for everybody when the
    /// mode is not a ranked one.
    /// </summary>
    private void ShowRankLevel() => TsfRankLevel.SetActive(((GameMode)Hall.CurGameMode).IsRanking());

    /// <summary>It opens where the card says that somebody is away.</summary>
    private void ShowMenu(bool isOpen)
    {
        Tsflayout.SetActive(isOpen);
        TsfPendingIcon.SetActive(_isPending && !isOpen);
        ImgdropdownArrow.Sprite = UIUtils.GetTeammateDropdownSprite(IsOwnSeat, isOpen);
        // The sprite changes with the seat's owner and the state of the menu, so the image takes
        // its size from the new sprite each time.
        ImgdropdownArrow.SetNativeSize();
    }
}
