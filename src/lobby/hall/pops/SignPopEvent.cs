using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>After a sign-in: the reward of the day.</summary>
public sealed class SignPopEvent : HallPopEvent
{
    /// <summary>Without a calendar by then there is none today.</summary>
    private const double LongestWaitSeconds = 5;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static ActivityModule Activity => Lobby.GetModule<ActivityModule>()!;

    protected override void OnExcute() => Show().Forget();

    /// <summary>New players have enough to look at.</summary>
    private static bool CheckShowSignPanel() => !Lobby.IsFirstEnterGame && Activity.CheckSignReward();

    private async GameTask Show()
    {
        try
        {
            if (Lobby.GetModule<HallModule>()!.PrevSubModule is not LoginModule)
            {
                return;
            }

            double end = Clock.UnscaledTime + LongestWaitSeconds;
            await GameTask.Until(() => Activity.HasSignCalendar || Clock.UnscaledTime > end);
            await GameTask.Until(static () => Lobby.GetCurrentState() is not HallModule || !Kernel.Inst.UI!.ActiveSelf(PanelName.LoadingPanel));
            if (Lobby.GetCurrentState() is HallModule && CheckShowSignPanel())
            {
                Kernel.Inst.UI!.OpenPanel(PanelName.SignPanel, true);
                await PanelWaits.UntilClosed(PanelName.SignPanel);

                // The seventh day brings a car.
                await GameTask.While(static () => Lobby.GetModule<CarGarageModule>()!.ShowsNewCar);
            }
        }
        finally
        {
            Complete(true);
        }
    }
}
