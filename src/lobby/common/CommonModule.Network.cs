using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem.Common;

// Somebody who waits for a match must not wait in vain: now and then the way to the servers is tried.
public sealed partial class CommonModule
{
    private const float CHECK_MATCH_TIME_GAP = 15;
    private const int MATCH_CHECK_TIMES = 2;

    private ITimeTicket? _update;

    /// <summary>Real time of the next check, in seconds since the start.</summary>
    private double _lastMatchCheckNetTime;
    private int matchCheckFailedTimes;

    private static ILogicNetwork? Network => Kernel.Inst.GetModule<ILogicNetwork>();

    private void WatchNetWhileMatching(float deltaTime)
    {
        if (IsMatching && Clock.RealTime >= _lastMatchCheckNetTime)
        {
            _lastMatchCheckNetTime = Clock.RealTime + CHECK_MATCH_TIME_GAP;
            CheckNetOnMatch();
        }
    }

    private void CheckNetOnMatch()
    {
        if (Network is not { } network)
        {
            return;
        }

        if (!network.CheckNetCanUse() && network.CheckConnectValid())
        {
            matchCheckFailedTimes++;
        }

        if (matchCheckFailedTimes <= MATCH_CHECK_TIMES || Kernel.Inst.UI!.ActiveSelf(PanelName.CommonConfirm2Panel))
        {
            return;
        }

        network.SetShowNetUIState(true);
        Kernel.Inst.UI.OpenPanel(PanelName.CommonConfirm2Panel, new CommonConfirmParam
        {
            Content = Texts.Of("CommonModule.cs_11"),
            ConfirmCallback = static () => Network?.SetShowNetUIState(false),
            CanRefuse = true,
        });
    }

    private void OnGameConnectionOpen()
    {
        if (matchCheckFailedTimes > MATCH_CHECK_TIMES)
        {
            if (Kernel.Inst.UI!.ActiveSelf(PanelName.CommonConfirm2Panel))
            {
                Kernel.Inst.UI.ClosePanel(PanelName.CommonConfirm2Panel);
            }

            Network?.SetShowNetUIState(false);
        }

        _lastMatchCheckNetTime = 0;
        matchCheckFailedTimes = 0;
    }
}
