/*
 * Handles two buttons of the free roam panel: one opens the car selection with the player's
 * present car, the other the sign-in panel. Both clicks are tracked before anything opens. The
 * sign-in button's visibility is decided by CheckSignBtnShow, which callers must run again
 * whenever the guide or the reward changes.
 */
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Another car, and the gift of the day.</summary>
internal sealed class Function : RoamSection
{
    public Function(GameFreeRoamPanel panel) : base(panel)
    {
        panel.ChangeCar.Clicked.Add(OnChangeCar);
        panel.SignInButton.Clicked.Add(static () =>
        {
            ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "签到", -1);
            Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.OpenSignPanel();
        });
    }

    /// <param name="isGuideOn">The player knows where to change his car.</param>
    public void CheckSignBtnShow(bool isGuideOn) =>
        Panel.SignIn.SetActive(isGuideOn && Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.CheckHaveSignReward() == true);

    private static void OnChangeCar()
    {
        ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "换车", -1);
        if (DataUtils.MyData is { } self)
        {
            PanelMgr.Inst.OpenPanelAsync(PanelName.GameFreeRoamSelectCarPanel, self.CarId).Forget();
        }
    }
}
