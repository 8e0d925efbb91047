using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The screens of a match by name. They open and close one after the other, in the order in which they are asked for.</summary>
public sealed class MatchScreens(GameBaseController controller)
{
    public const string GameHUDTeamPanel = nameof(GameHUDTeamPanel);
    public const string GameSelectBornPanel = nameof(GameSelectBornPanel);
    public const string GameSelectCarPanel = nameof(GameSelectCarPanel);
    public const string GameCountDownPanel = nameof(GameCountDownPanel);

    private static CoreDefines.Interfaces.IUIManager? UI => Kernel.Inst.UI;

    private string Display => controller.DataManager.GameMode.IsTeam() ? GameHUDTeamPanel : PanelName.GameHUDPanel;

    private string Result => controller.DataManager.GameMode.IsTeam() ? PanelName.GameTeamResultPanel : PanelName.GameResultPanel;

    /// <param name="stateEndTimestamp">Server time in milliseconds.</param>
    public void ShowDisplay(long stateEndTimestamp) => UI?.OpenPanel(Display, stateEndTimestamp);

    public void ShowControls(bool isWatcherMode) => UI?.OpenPanel(PanelName.GameInputControllerPanel, isWatcherMode);

    public void CloseControls() => UI?.ClosePanel(PanelName.GameInputControllerPanel);

    public void AskForStart(long stateEndTimestamp, BornInfoModelData? areas) => UI?.OpenPanel(GameSelectBornPanel, stateEndTimestamp, areas);

    public void AskForCar(long stateEndTimestamp, BornInfoModelData? areas) => UI?.OpenPanel(GameSelectCarPanel, stateEndTimestamp, areas);

    public void CloseChoices()
    {
        UI?.ClosePanel(GameSelectBornPanel);
        UI?.ClosePanel(GameSelectCarPanel);
    }

    public void CountDown() => UI?.OpenPanel(GameCountDownPanel);

    /// <summary>Makes room for a result.</summary>
    public void HideDriving()
    {
        UI?.ClosePanel(PanelName.GameShopPanel);
        UI?.Hide(Display, tween: false);
        UI?.Hide(PanelName.GameInputControllerPanel, tween: false);
    }

    /// <param name="mayWatch">Whether the player may go on as a spectator.</param>
    public void ShowResult(bool mayWatch) => UI?.OpenPanel(Result, mayWatch);

    public bool IsDisplayShown() => UI?.ActiveSelf(Display) == true;

    public bool IsResultShown() => UI?.ActiveSelf(Result) == true;

    public bool IsLoading() => UI?.ActiveSelf(PanelName.LoadingPanel) == true;
}
