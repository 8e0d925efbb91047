using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>For those who are out: whom they watch, the next one, and the way home.</summary>
internal sealed class SpectatorControls : ControlSection
{
    private readonly Transform _playerMode;
    private readonly Transform _watchMode;
    private readonly Button _previous;
    private readonly Button _next;
    private readonly TovanText _name;
    private readonly Transform _resurrectMe;
    private readonly CommonPlayerHeadItem _head = new();

    public SpectatorControls(GameInputControllerPanel panel) : base(panel)
    {
        _playerMode = panel.Find("Content/Controls");
        _watchMode = panel.Find("WatchMode");
        _previous = panel.Find<Button>("BtnWatchPreviousPlayer");
        _next = panel.Find<Button>("BtnWatchNextPlayer");
        _name = panel.Find<TovanText>("WatchModePlayerName");
        _resurrectMe = panel.Find("BtnSendResurrectMe");
        _head.SetRefrence(panel.Find("WatchModePlayerHeadItem"));
        _previous.Clicked.Add(() => Ask(static (cars, token) => cars.SwitchViewToPrevious(token)));
        _next.Clicked.Add(() => Ask(static (cars, token) => cars.SwitchViewToNext(token)));
        panel.Find<Button>("BtnWatchExit").Clicked.Add(WatchExit);
        panel.Find<Button>("BtnSendResurrectMe").Clicked.Add(static () => QuickMessageUtil.SendQuickMessage(QuickMessageId.ResurrectMe));
        this.Listen(EventName.SWITCH_TO_WATCH_MODE, () => Switch(isWatching: true));
        this.Listen(EventName.SWITCH_TO_PLAYER_MODE, () => Switch(isWatching: false));
        this.Listen<CarSimulator?, CarSimulator?>(EventName.ON_WATCH_PLAYER_CHANGED, (_, _) => ShowWatchModePlayerView());
        this.Listen<int>(EventName.UPDATE_PLAYER_CAR_INFO, _ => ShowWatchModePlayerView());
    }

    public void Switch(bool isWatching)
    {
        _playerMode.SetActive(!isWatching);
        _watchMode.SetActive(isWatching);
        if (isWatching)
        {
            ShowWatchModePlayerView();
        }
    }

    public override void OnUpdate(float dt)
    {
        // One switch at a time.
        if (_watchMode.SceneObject.ActiveSelf)
        {
            _previous.IsInteractable = _next.IsInteractable = CarManager.Instance?.IsInChangeWatchPlayerCD() != true;
        }
    }

    private void Ask(Func<CarManager, CancellationToken, GameTask> switchView)
    {
        if (CarManager.Instance is { } cars)
        {
            switchView(cars, DestroyToken).Forget();
        }
    }

    private void ShowWatchModePlayerView()
    {
        PlayerModelData? watched = CarManager.Instance?.WatchCar?.PlayerData;
        _name.Value = watched?.Nickname ?? "";
        _head.cacheRect?.SetActive(watched is not null);
        if (watched is not null)
        {
            _head.UpdateHeadIcon(watched.Uid);
        }

        _resurrectMe.SetActive(DataUtils.GameMode.IsTeam() && watched is not null && DataUtils.MyData is { } self && self.Team == watched.Team);
    }

    private void WatchExit() => Kernel.Inst.UI?.OpenPanel(nameof(CommonDialogPanel), new CommonDialogPanelData
    {
        Title = Words.Of("SettingsPanel.cs_3"),
        Content = Words.Of("InGameSettingsPanel.cs_1"),
        ConfirmCallback = () =>
        {
            Kernel.Inst.GetModule<IGamePlay>()?.RequestExitGame();
            Kernel.Inst.UI?.ClosePanel(PanelName.GameInputControllerPanel);
        },
    });
}
