using QaviFramework;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What the driver reads during a match. The display of single drivers and that of teams are made of the same sections.</summary>
internal sealed class MatchHud
{
    private const string StartChoice = "GameSelectBornPanel";

    private readonly List<HudSection> _sections = [];

    private MatchHud(BasePanel panel, IMatchHudParts parts, bool isTeam)
    {
        Panel = panel;
        Parts = parts;
        IsTeam = isTeam;
    }

    public BasePanel Panel { get; }

    public IMatchHudParts Parts { get; }

    public bool IsTeam { get; }

    /// <summary>What a won duel brings.</summary>
    public DuelReward Reward { get; private set; } = null!;

    public StormNotices Storm { get; private set; } = null!;

    /// <summary>The state of the match when the display was last opened.</summary>
    public int curGameState { get; private set; }

    /// <summary>Server time in milliseconds at which that state ends.</summary>
    public long stateEndTimestamp { get; set; }

    /// <summary>On the screen, with all that lies above it.</summary>
    public bool IsShown => Panel.OwnerGameObject && Panel.OwnerGameObject.ActiveInHierarchy;

    /// <summary>Shown, and no sheet lies over it: what is told would be read. Once the match is over nobody waits for that any more, its result says it all.</summary>
    public bool IsRead => IsShown && (!HiddenOtherPanel.Hides(Panel.Layer) || DataUtils.currentGameState == (int)GameState.Over);

    public static bool IsFreeRoam => DataUtils.GameMode == GameMode.FreeRoam;

    /// <summary>With all that both displays have.</summary>
    public static MatchHud Create<T>(T panel, bool isTeam) where T : BasePanel, IMatchHudParts
    {
        MatchHud hud = new(panel, panel, isTeam);
        hud.Add(new Dashboard(hud));
        hud.Add(new KillCounter(hud));
        hud.Add(new PlayerCards(hud));
        hud.Add(new MatchCountDowns(hud));
        hud.Storm = hud.Add(new StormNotices(hud));
        hud.Add(new FateCalls(hud));
        hud.Add(new HudMinimap(hud));
        hud.Add(new RaceBoard(hud));
        hud.Reward = hud.Add(new DuelReward(hud, hud.Add(new GoldCounter(hud))));
        hud.Add(new SmallNotices(hud));
        hud.Add(new BroadcastFeed(hud));
        hud.Add(new Waypoints(hud));
        hud.Add(new VoiceButtons(hud));
        BatteryItem battery = isTeam ? new BatteryInGameItem() : new BatteryItem();
        battery.SetRefrence(panel.TsfBattery);
        battery.Init();
        panel.Listen(GameplayEvent.ON_WATCH_PLAYER_CHANGED, static (_, _) =>
        {
            // Who goes on watching has seen how he did. Once the match is over the result stays, wherever the camera goes.
            if (DataUtils.currentGameState != (int)GameState.Over)
            {
                Kernel.Inst.UI?.ClosePanel(PanelName.GameResultPanel);
                Kernel.Inst.UI?.ClosePanel(PanelName.GameTeamResultPanel);
            }
        });
        foreach (RectTransform instrument in (ReadOnlySpan<RectTransform>)[(RectTransform)panel.CarState.Transform, panel.MinimapContent, panel.Team, panel.Coin, panel.Facts, panel.Signs, panel.TeamRace, (RectTransform)panel.TeamRaceMask.Transform])
        {
            Voices.Add(instrument, VoiceKind.Instrument);
        }

        panel.BtnSetting.Clicked.Add(OnSettingBtnClick);
        panel.OwnerGameObject.AddComponent<HUDHighLightController>().Hud = hud;
        return hud;
    }

    /// <summary>Sections are told of each frame in the order in which they are added.</summary>
    public T Add<T>(T section) where T : HudSection
    {
        _sections.Add(section);
        return section;
    }

    public GameTask<bool> OnOpen(long endTimestamp)
    {
        curGameState = DataUtils.currentGameState;
        stateEndTimestamp = endTimestamp;
        bool isLoading = curGameState == (int)GameState.Loading && !IsFreeRoam;
        Parts.LoadingContent.SetActive(isLoading);
        Parts.Coin.SetActive(!isLoading && !IsFreeRoam);
        Parts.CarInfo.SetActive(!IsFreeRoam);
        Parts.BtnSetting.SetActive(!IsFreeRoam);
        foreach (HudSection section in _sections)
        {
            section.OnOpen();
        }

        return GameTask.FromResult(true);
    }

    public void OnUpdate(float dt)
    {
        foreach (HudSection section in _sections)
        {
            section.OnUpdate(dt);
        }

        if (curGameState != (int)GameState.Loading && PanelMgr.Inst.PanelIsOpening(StartChoice))
        {
            // The choice of a start comes too late: the match runs.
            PanelMgr.Inst.ClosePanel(StartChoice);
        }
    }

    /// <summary>Leaves the player that much time to read. While he looks at his settings it stands still.</summary>
    /// <param name="isPast">Nobody wants to read it any more.</param>
    public async GameTask Leave(double seconds, CancellationToken token, Func<bool>? isPast = null)
    {
        for (double left = seconds; left > 0 && isPast?.Invoke() != true; left -= IsRead ? Clock.DeltaTime : 0)
        {
            await GameTask.NextFrame(token);
        }
    }

    private static void OnSettingBtnClick() => Kernel.Inst.UI?.OpenPanel(PanelName.SettingsPanel);
}
