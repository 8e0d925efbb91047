using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What the player can do at the wheel, each with its key: take, buy, challenge, boost, reset. Who is out gets the spectator's buttons instead.</summary>
public partial class GameInputControllerPanel : IQaviOpen<bool>
{
    private readonly List<ControlSection> _sections = [];
    private SpectatorControls _spectator = null!;

    internal static bool IsFreeRoam => DataUtils.GameMode == GameMode.FreeRoam;

    /// <summary>The pedals, whatever the player uses for them.</summary>
    internal DrivingButtons Driving { get; private set; } = null!;

    protected override void Initialize()
    {
        Driving = Add(new DrivingButtons(this));
        _spectator = Add(new SpectatorControls(this));
        Add(new PickUpButton(this));
        Add(new ShopButton(this));
        Add(new DuelButtons(this));
        Add(new ResetButton(this));
        Add(new N2OAccelerationUI(this));
        Add(new FollowButton(this));
        Voices.Add(Prompts, VoiceKind.Instrument);
        Voices.Add(N2OUI.Root, VoiceKind.Instrument);
        BtnChangeStartingCar.Clicked.Add(ChangeStartingCar);
        BtnChangeSpawnLocation.Clicked.Add(static () => Kernel.Inst.UI?.OpenPanel(MatchScreens.GameSelectBornPanel, DataUtils.stateEndTimestamp, DataUtils.bornData));
    }

    /// <param name="isWatcherMode">The player only looks on.</param>
    public GameTask<bool> OnOpen(bool isWatcherMode)
    {
        _spectator.Switch(isWatcherMode);
        SetLoadingContentActive(DataUtils.currentGameState == (int)GameState.Loading);
        return GameTask.FromResult(true);
    }

    protected override GameTask<bool> OnOpen(ParamVo param) => OnOpen(param.Get<bool>());

    protected override void OnUpdate(float dt)
    {
        foreach (ControlSection section in _sections)
        {
            section.OnUpdate(dt);
        }

        // The match may have gone on since the panel opened.
        if (LoadingControls.SceneObject.ActiveSelf && DataUtils.currentGameState != (int)GameState.Loading)
        {
            LoadingControls.SetActive(false);
        }
    }

    private T Add<T>(T section) where T : ControlSection
    {
        _sections.Add(section);
        return section;
    }

    private void SetLoadingContentActive(bool active)
    {
        if (active)
        {
            BtnChangeStartingCar.SetActive(!IsFreeRoam);
            BtnChangeSpawnLocation.SetActive(!IsFreeRoam && DataUtils.GameMode != GameMode.SoloFast_Test);
        }

        LoadingControls.SetActive(active && !IsFreeRoam);
    }

    private static void ChangeStartingCar()
    {
        UIUtils.HideHUDPanel();
        PanelMgr.Inst.Hide(PanelName.GameInputControllerPanel, tween: false);
        Kernel.Inst.UI?.OpenPanel(MatchScreens.GameSelectCarPanel, DataUtils.stateEndTimestamp, DataUtils.bornData);
    }
}
