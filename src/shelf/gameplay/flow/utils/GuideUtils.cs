using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Utils;

/// <summary>What matches and lessons need of the guide's screen.</summary>
public static class GuideUtils
{
    /// <summary>Ends when the guide's screen is there.</summary>
    public static GameTask EnsurePanelIsOpen()
    {
        CoreDefines.Interfaces.IUIManager ui = Kernel.Inst.UI!;
        if (!ui.ActiveSelf(PanelName.GuideTipPanel))
        {
            ui.OpenPanel(PanelName.GuideTipPanel);
        }

        return GameTask.Until(() => ui.ActiveSelf(PanelName.GuideTipPanel));
    }
}
