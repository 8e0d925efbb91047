using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall;

/// <summary>Waits for the player to deal with a panel.</summary>
internal static class PanelWaits
{
    /// <summary>A panel that has not opened by then never will.</summary>
    private const double SecondsToOpen = 3;

    public static async GameTask UntilOpen(string panel)
    {
        double end = Clock.UnscaledTime + SecondsToOpen;
        await GameTask.Until(() => Kernel.Inst.UI!.ActiveSelf(panel) || Clock.UnscaledTime > end);
    }

    public static async GameTask UntilClosed(string panel)
    {
        await UntilOpen(panel);
        await GameTask.Until(() => !Kernel.Inst.UI!.ActiveSelf(panel));
    }
}
