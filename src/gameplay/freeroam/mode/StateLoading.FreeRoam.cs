using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The state in which free roam is driven: the screens open once, with the first state after joining.</summary>
public class StateLoading : GamePlay.StateLoading
{
    protected override bool EndsWithRace => false;

    protected override void OnLoadingOrReconnectLoading(long stateEndTimestamp)
    {
        Screens.ShowDisplay(stateEndTimestamp);
        Screens.ShowControls(isWatcherMode: false);
        if (Kernel.Inst.UI is not { } ui)
        {
            return;
        }

        ui.OpenPanel(PanelName.GameFreeRoamPanel);
        if (!_controller.IsReconnected)
        {
            ui.OpenPanel(PanelName.GameFreeRoamSelectCarPanel, 0);
        }
    }
}
