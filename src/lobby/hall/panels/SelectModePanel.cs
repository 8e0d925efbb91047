/*
 * Lets the player choose a game mode from pages of cards and brings the choice to the room.
 * Initialize sorts the visible config rows into one list per ModeSelectType and finds the page of
 * the current mode. OnOpen starts the grid and clicks a tab; from then on the tab callback and the
 * grid callback both read the page through Shown. A pressed card goes to Select, which creates a
 * room, refuses with a tip or changes the mode, and Choose marks the card.
 */
using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Which game the player's room waits for.</summary>
public partial class SelectModePanel
{
    private readonly Dictionary<ModeSelectType, List<ShowGameModeConfig>> _gameModeList = [];
    private SelectModeTabList _commonTabList = null!;
    private ModeSelectType _curSelectMode = ModeSelectType.Hajwala;
    private GameMode _curGamemode;
    private bool _unLockRankMode = true;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static HallModule Hall => Lobby.GetModule<HallModule>()!;

    private static CarGarageModule Garage => Lobby.GetModule<CarGarageModule>()!;

    private static IGamePlay? Play => Kernel.Inst.GetModule<IGamePlay>();

    /// <summary>
    /// A type without rows gives an empty list, so counts become 0 and nobody has to check for
    /// null.
    /// </summary>
    private List<ShowGameModeConfig> Shown => _gameModeList.GetValueOrDefault(_curSelectMode) ?? [];

    protected override void Initialize()
    {
        // The hall's tutorial flag goes before CurGameMode, because during the lesson the room is
        // set to another mode, as Select does below.
        _curGamemode = Hall.InTutorialMode ? GameMode.Tutorial : (GameMode)Hall.CurGameMode;
        _unLockRankMode = Garage.IsUnlockGameMode();
        foreach (ShowGameModeConfig row in Kernel.Inst.GetModule<IGameplayConfig>()!.Tables.ShowGameModeConfigs.DataList)
        {
            if (row.IsShow)
            {
                if (!_gameModeList.TryGetValue(row.SelecType, out List<ShowGameModeConfig>? rows))
                {
                    _gameModeList[row.SelecType] = rows = [];
                }

                rows.Add(row);
            }

            // This is checked for hidden rows too, so the current mode can name a type that has no
            // page. The fallback after the tabs deals with that.
            if (row.Id == (int)_curGamemode)
            {
                _curSelectMode = row.SelecType;
            }
        }

        _commonTabList = new SelectModeTabList(TsfTabList, TsfTabItem);
        _commonTabList.SetUnlock(_unLockRankMode);
        foreach (ModeSelectType type in (ModeSelectType[])[ModeSelectType.Hajwala, ModeSelectType.RankedMatch])
        {
            // A page without a mode would only disappoint.
            if (_gameModeList.ContainsKey(type))
            {
                _commonTabList.AddTabItem(UIUtils.GetSelectModeItemTitle(type), GridLoopList.Transform, type, OnClickTab);
            }
        }

        if (!_gameModeList.ContainsKey(_curSelectMode))
        {
            // Tutorial is passed over because no tab is made for it.
            _curSelectMode = _gameModeList.Keys.FirstOrDefault(static type => type != ModeSelectType.Tutorial);
        }

        // This has to come after the tabs are added, because it looks up the ranked one and hangs
        // the hint on it.
        InitGuideComp();
        LinkerTxt.SuccessCallback = OnClickLink;
        BatteryPropItem.At(TsfBatteryPropItem);
        TsfBtnConfirm.GetComponent<TovanButton>()?.Clicked.Add(Confirm);
    }

    protected override void OnEnable() => TryShowNewModeGuide();

    protected override GameTask<bool> OnOpen()
    {
        // The grid must be set up before the tab is clicked below, since OnClickTab changes its
        // count and redraws it.
        GridLoopList.Init(Shown.Count, OnRefreshGameModeListView);
        TsfLockPanel.SetActive(false);
        if (!_unLockRankMode)
        {
            TxtTip.Value = Texts.Of("SelectModePanel.cs_5", Garage.GetUnlockCarCount(), Garage.UnLockLimitCar, Const.LinkIdJumpToGarage);
        }

        // A car waiting to be driven goes before the current mode: the Hajwala page opens,
        // provided that it has any cards.
        _commonTabList.ClickIndex(Hall.HasCarToRoamWith && _gameModeList.ContainsKey(ModeSelectType.Hajwala) ? ModeSelectType.Hajwala : _curSelectMode);
        return base.OnOpen();
    }

    protected override void OnEventOnCloseAction() => Close();

    /// <summary>The only card of a page needs no press of its own.</summary>
    private void Confirm()
    {
        // On a page with several cards, pressing one has already called Select, so confirming
        // merely closes. Close does not wait for the room's answer, which is why Choose has to
        // cope with a panel that is gone.
        if (Shown is [var only] && only.Id != (int)_curGamemode)
        {
            Select((GameMode)only.Id);
        }

        Close();
    }

    /// <summary>Looking at a page chooses nothing.</summary>
    private void OnClickTab(SelectTabItem tab)
    {
        _curSelectMode = tab.Type;
        GridLoopList.SetCount(Shown.Count);
        GridLoopList.Redraw();
        bool isLocked = _curSelectMode == ModeSelectType.RankedMatch && !_unLockRankMode;
        TsfLockPanel.SetActive(isLocked);
        // Confirm does not ask about the lock itself. Hiding its button keeps the only card of a
        // locked page from being chosen that way.
        TsfBtnConfirm.SetActive(!isLocked);
        if (_curSelectMode == ModeSelectType.RankedMatch)
        {
            OnClickNewModeGuideTargetTab();
        }
    }

    private ListRow? OnRefreshGameModeListView(RecycledGrid grid, int index, int row, int column)
    {
        if (index >= Shown.Count)
        {
            return null;
        }

        bool isRanked = _curSelectMode == ModeSelectType.RankedMatch;
        // Each kind of card has its own row name, so a reused row already holds an item of the
        // right kind. A HajwalaModeItem is a ModeItem too, so the test below is true only for rows
        // without an item, and references and click callback are set once for each row.
        ListRow cell = grid.NewRow(isRanked ? nameof(ModeItem) : nameof(HajwalaModeItem));
        if (cell.UserObject is not ModeItem item)
        {
            cell.UserObject = item = isRanked ? new ModeItem() : new HajwalaModeItem();
            item.SetReference(cell.Rect);
            item.SetOnClick(OnClickModeItem);
        }

        item.UpdateData(Shown[index], _unLockRankMode);
        // The only card is lit even when it is not the current mode, because it is the one that
        // Confirm would take.
        item.HighLight(item.GameMode == _curGamemode || Shown.Count == 1);
        return cell;
    }

    private void OnClickModeItem(ModeItem item) => Select(item.GameMode);

    private void Select(GameMode mode)
    {
        // Without a room there is no leader, search or team size to check. The new room starts in
        // the chosen mode, and the card is marked when the hall calls back.
        if (Play?.RoomInfo is null)
        {
            Hall.CreateNewDefaultRoom((int)mode, () => Choose(mode));
            return;
        }

        // The first complaint that fits wins, so a member who is not the leader hears only about
        // the search while one is running. Three players do not fit a mode with two places, but
        // two do.
        string? complaint = Lobby.GetModule<CommonModule>()!.IsMatching ? "SelectModePanel.cs_4"
            : !Play.IsLeader(Kernel.Inst.Account!.Uid) ? "SelectModePanel.cs_3"
            : mode.HallPlaces() < Play.GetPlayerUidsInRoom().Count ? "SelectModePanel.cs_1"
            : null;
        if (complaint is not null)
        {
            Tip.Show(Texts.Of(complaint));
            return;
        }

        if (Hall.InTutorialMode && (int)mode == Hall.CurGameMode)
        {
            // The room has this mode already; the lesson is only a word of the hall's.
            TellModeChanged(mode);
            Choose(mode);
        }
        else if (mode == GameMode.Tutorial)
        {
            TellModeChanged(mode);
            Hall.SetInTutorialMode(true);
            Choose(mode);
            // The room gets RankTeam1v1WaitingRoom while the hall's flag stands for the lesson.
            // The callback is empty because Choose has already marked the tutorial card.
            Hall.SetCurMode((int)GameMode.RankTeam1v1WaitingRoom, static () => { });
        }
        else
        {
            // The card is marked only in the callback, so until then the old mode stays lit.
            Hall.SetCurMode((int)mode, () => Choose(mode));
        }

        if (mode.IsRanking())
        {
            OfferLesson();
        }

        // This goes out without waiting for the callback given to SetCurMode.
        Kernel.Event.Invoke(UIEventName.ChangeGameMode);
    }

    private static void TellModeChanged(GameMode mode) => Tip.Show(Texts.Of("CommonModule.cs_4", UIUtils.GetModeNameWithoutSize((int)mode)));

    /// <summary>Answers may come when the screen has gone.</summary>
    private void Choose(GameMode mode)
    {
        if (mode != GameMode.Tutorial)
        {
            Hall.PassOverLessons();
        }

        // Passing over the lessons concerns the hall and happens regardless; only the marking
        // needs a living panel.
        if (!DestroyToken.IsCancellationRequested)
        {
            _curGamemode = mode;
            GridLoopList.Redraw();
        }
    }

    /// <summary>Whoever chooses a ranked mode for the first time is offered the lesson, as long as there is one to have.</summary>
    private void OfferLesson()
    {
        // DataGuideTip counts as true until it is first stored. It is set to false before the
        // question opens, so the offer is not repeated even if the player refuses.
        if (Kernel.Inst.GetModule<INewbieGuideManager>() is not { IsCompletedGuide: false } || !CustomDataManager.Inst.GetBool(CustomDataKey.DataGuideTip, true))
        {
            return;
        }

        CustomDataManager.Inst.SetBool(CustomDataKey.DataGuideTip, false);
        CustomDataManager.Inst.SaveData().Forget();
        Kernel.Inst.UI!.OpenPanel(PanelName.CommonConfirmPanel, new CommonConfirmParam
        {
            Title = Texts.Of("NewbieGuide.ExTip_5"),
            Content = Texts.Of("NewbieGuide.ExTip_6"),
            ConfirmCallback = SureEnterGuide,

            // He has chosen: what could he still do here?
            RefuseCallback = () => Close(),
        });
    }

    private static void SureEnterGuide() => NewbieGuideSubModule.BeginLessons().Forget();

    private static void OnClickLink(string link)
    {
        if (link == Const.LinkIdJumpToGarage)
        {
            ThinkingDataImp.TrackAppClick("解锁大逃杀模式页", "车库");
            Lobby.EnterState<CarGarageModule>();
        }
    }
}
