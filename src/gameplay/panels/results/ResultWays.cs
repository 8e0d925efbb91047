using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What both results offer: home, or a look at those who still drive.</summary>
internal static class ResultWays
{
    /// <summary>Computer drivers cannot be watched.</summary>
    public static bool HasOthersToWatch => !DataUtils.IsGameOver() && DataUtils.PlayerDatas.Values.Any(static player => !player.IsSelf && !player.IsRobot && player.IsAlive());

    public static async GameTask Leave(BasePanel result)
    {
        Kernel.Inst.GetModule<IGamePlay>()?.RequestExitGame();
        await result.CloseAsync();
    }

    public static async GameTask Watch(BasePanel result)
    {
        await result.CloseAsync();
        UIUtils.ShowHUDPanel();
        PanelMgr.Inst.Show(PanelName.GameInputControllerPanel, tween: false);
        Kernel.Event.Invoke(EventName.SWITCH_TO_WATCH_MODE);
    }
}
