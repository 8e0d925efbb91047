/*
 * Builds the free roam display out of sections and links it to the match's events. Initialize
 * creates the sections and listeners; from then on the panel passes frame updates and convoy roles
 * to the sections, which reach one another through its properties. The panel itself handles the
 * buttons for settings, repair, wheel tuning and chat, and the messages about duels and convoy
 * leadership. A loop of its own watches the car's damage.
 */
using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What free roam shows beside the match's own display: points and money, the game at hand, the convoy, and what a driver may want while cruising.</summary>
public sealed partial class GameFreeRoamPanel
{
    private const double SecondsBetweenLooks = 0.2;

    /// <summary>
    /// While one of these is active, IsBusy is true and hints are held back.
    /// </summary>
    private static readonly string[] s_sheets =
        [PanelName.GameFreeRoamSelectCarPanel, PanelName.LoadingPanel, PanelName.SettingsPanel, PanelName.GameWheelConfigPanel];

    /// <summary>
    /// Filled by Add; updates and role changes go through it in the order of creation.
    /// </summary>
    private readonly List<RoamSection> _sections = [];
    private CanvasGroup _btnCanvasGroup = null!;
    /// <summary>
    /// Set near the end of Initialize, so constructors of the other sections must not use what
    /// relies on it.
    /// </summary>
    private CarGuide _guide = null!;
    private bool _isOnPitch;

    internal MoneyCounter Money { get; private set; } = null!;

    internal Function Function { get; private set; } = null!;

    /// <summary>What the player is in his convoy.</summary>
    internal FormationRole Role { get; private set; }

    /// <summary>The player is at something: a game, a race, a convoy, the way to a place, a sheet before the road. Hints that can wait do.</summary>
    internal bool IsBusy =>
        _isOnPitch || Role != FormationRole.None || DataUtils.MyDuelData is not null || _sections.Exists(static section => section is GameWidget { IsShown: true })
        || MinimapItemMgr.Current?.GetMinimapControler<MarkPointControler>()?.CurrentDest is { IsDestroyed: false }
        || Array.Exists(s_sheets, static name => Kernel.Inst.UI?.ActiveSelf(name) == true);

    /// <summary>He is being told of other cars; one hint at a time.</summary>
    internal bool IsGuiding => _guide.IsShown;

    internal void TryEnterCarGuide() => _guide.TryEnterCarGuide();

    /// <summary>
    /// Order matters here. Money and Function come first, so that later sections find them on the
    /// panel, and SetFollowUI runs after all sections are added, so that each one receives the
    /// starting role.
    /// </summary>
    protected override void Initialize()
    {
        Money = Add(new MoneyCounter(this));
        Function = Add(new Function(this));
        Add(new StuntDisplay(this));
        Add(new Record(this));
        Add(new Bowling(this));
        Add(new Leap(this));
        Add(new Parking(this));
        Add(new SpeedCheck(this));
        Add(new EffectTips(this));
        Add(new PlayHints(this));
        Add(new Formation2(this));
        Add(new SideBar(this));
        Add(new CarDamageStatus(this));
        Add(new ChatStrip(this));
        _guide = Add(new CarGuide(this));
        Voices.Add(Facts, VoiceKind.Instrument);
        Voices.Add(Right, VoiceKind.Instrument);
        Voices.Add(BtnSettings, VoiceKind.Instrument);
        Voices.Add(NewRecord, VoiceKind.Praise);
        // The group lets WatchDamage hide the button while its object stays active; it is added
        // only if the button has none.
        _btnCanvasGroup = BtnRestore.GetComponent<CanvasGroup>() ?? BtnRestore.SceneObject.AddComponent<CanvasGroup>();
        // Set before the handler is attached, so that opening the display neither sends an input
        // event nor tracks a click.
        TogAutoAccelerate.SetSilently(false);
        TogAutoAccelerate.Changed.Add(OnAutoAccelerate);
        this.Listen(GameplayEvent.SET_FORMATION_ROLE, SetFollowUI);
        this.Listen(UIEventName.SetFootballActive, isOnPitch => _isOnPitch = isOnPitch);
        // The texts stand by reason: reason 1 takes "4", reason 6 takes "18". In the next list
        // reason 2 is empty and stays silent.
        this.Listen(EventName.PUSH_REJECT_PK, static (_, reason) => ShowReason(reason, "4", "5", "6", "7", "8", "18"));
        this.Listen(EventName.PUSH_REJECT_REPLACE_LEADER, static reason => ShowReason(reason, "9", "", "10", "11", "12"));
        this.Listen(EventName.PUSH_PK_RESULT, OnPushPkResult);
        SetFollowUI(FormationRole.None);
        WatchDamage().Forget();
    }

    protected override GameTask<bool> OnOpen()
    {
        Kernel.Inst.UI?.OpenPanel(PanelName.InvitationInFreeRoamPanel);
        Kernel.Inst.UI?.ClosePanel(PanelName.InvitationForGamePanel);
        // The guide may have been finished or the reward taken since the last opening, so the
        // button is judged anew.
        Function.CheckSignBtnShow(_guide.InGameCarGuideIsDone);
        return base.OnOpen();
    }

    protected override void OnUpdate(float dt)
    {
        foreach (RoamSection section in _sections)
        {
            section.OnUpdate(dt);
        }
    }

    protected override void OnEventOnSettingsAction() => Kernel.Inst.UI?.OpenPanel(PanelName.SettingsPanel, new SettingsPanelParam { CurStage = ESettingStage.InGame });

    /// <summary>
    /// Also called by the wheel tuning below; without a car it does nothing and shows no tip.
    /// </summary>
    protected override void OnEventOnRestoreAction()
    {
        if (DataUtils.MyData?.CarController() is { } car)
        {
            car.RestoreVehicle();
            Tip.Show(Texts.Of("GameFreeRoamPanel.cs_15"));
        }
    }

    /// <summary>
    /// Tuning needs a driver who is in no team and a car with all wheels on the ground. The
    /// automatic throttle goes off and the car is restored before the panel opens, so the car does
    /// not drive on by itself behind it.
    /// </summary>
    protected override void OnEventClickBtnWheelConfigAction()
    {
        ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "轮胎调教", -1);
        if (DataUtils.followData?.AmIInTeam(out _) == true)
        {
            Tip.Show(Texts.Of("GameFreeRoamPanel_13"));
        }
        else if (DataUtils.MyData is { } self && self.CarController() is { VehicleIsFullyGrounded: true } car)
        {
            TogAutoAccelerate.IsOn = false;
            OnEventOnRestoreAction();
            PanelMgr.Inst.OpenPanelAsync(PanelName.GameWheelConfigPanel, self.CarId, car).Forget();
        }
        else
        {
            Tip.Show(Texts.Of("GameFreeRoamPanel_14"));
        }
    }

    protected override void OnEventOnChatAction()
    {
        // Zero stands for no friend's news, and the chat then opens on the room's channel;
        // otherwise it opens on the friend who wrote.
        int friend = Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.GetFriendNews()?.Uid ?? 0;
        Kernel.Inst.UI?.OpenPanel(PanelName.ChatPanel, new Dictionary<string, string>
        {
            ["CHAT_PANEL_PARAM_CHANNEL"] = friend == 0 ? "Room" : "Friend",
            ["CHAT_PANEL_PARAM_TARGETFRIEND"] = $"{friend}",
            ["CHAT_PANEL_PARAM_OPENSOURCE"] = nameof(GameFreeRoamPanel),
        });
        Kernel.Event.Invoke(EventName.CLICK_CHAT_MESSAGE);
    }

    /// <param name="texts">By reason, from 1 on; nothing is said for an empty one.</param>
    private static void ShowReason(int reason, params ReadOnlySpan<string> texts)
    {
        // Reasons count from 1 and the array from 0. A reason outside the list is passed over, so
        // an unknown number from the server cannot break the lookup.
        if (reason > 0 && reason <= texts.Length && texts[reason - 1].Length > 0)
        {
            Tip.Show(Texts.Of("GameFreeRoamPanel.cs_" + texts[reason - 1]));
        }
    }

    /// <summary>The others hear of it from the winner.</summary>
    private static void OnPushPkResult(int winner, int loser)
    {
        // Both drivers may receive this result, but only the one whose Uid matches the winner
        // tells the world, so it is not announced twice.
        if (DataUtils.MyData is { } self && self.Uid == winner)
        {
            Tip.Show(cfg.GameTipType.RegularStyle, Texts.Of("GameFreeRoamPanel.cs_16"));
            WorldChat.Tell("GameFreeRoamPanel.cs_17", self.Nickname, DataUtils.GetPlayer(loser)?.Nickname ?? "");
        }
    }

    /// <summary>
    /// Returns the section with its own type, so it can be created, registered and assigned in one
    /// line.
    /// </summary>
    private T Add<T>(T section) where T : RoamSection
    {
        _sections.Add(section);
        return section;
    }

    /// <summary>
    /// Runs on the role event and once at the end of Initialize. Role is stored before the sections
    /// are told, so a section that reads it from the panel sees the new value.
    /// </summary>
    private void SetFollowUI(FormationRole role)
    {
        Role = role;
        foreach (RoamSection section in _sections)
        {
            section.SetRole(role);
        }

        // The throttle is switched off before its toggle disappears; otherwise a teammate would
        // keep driving automatically with no button to stop it.
        if (role == FormationRole.Teammate)
        {
            TogAutoAccelerate.IsOn = false;
        }

        TogAutoAccelerate.SceneObject.SetActive(role != FormationRole.Teammate);
    }

    private void OnAutoAccelerate(bool isOn)
    {
        // The cruise ground is the counterpart of the toggle: visible while automatic throttle is
        // off.
        CruiseGround.SceneObject.SetActive(!isOn);
        Kernel.Event.Invoke(EventName.SET_INPUT_AUTO_ACCELERATE, isOn);
        if (isOn)
        {
            ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "自动油门", -1);
        }
    }

    /// <summary>The repair is offered while there is something to repair.</summary>
    private async GameTask WatchDamage()
    {
        while (true)
        {
            // No car, no damage component and an undamaged car all come out as false.
            bool isDamaged = (CarManager.Instance?.Car as CarController)?.GetComponent<VehicleDamageController>() is { Damaged: true };
            _btnCanvasGroup.Alpha = isDamaged ? 1 : 0;
            // Transparency alone would leave an invisible button that still takes clicks.
            _btnCanvasGroup.CatchesHits = isDamaged;
            await GameTask.Delay(SecondsBetweenLooks, DestroyToken);
        }
    }
}
