using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic;

/// <summary>The sounds of a panel that fills the screen.</summary>
public sealed class PanelSFX : WindowSoundBase
{
    protected override string? OpenSound => ControlSounds.PanelOpen;

    protected override string? CloseSound => ControlSounds.PanelClose;

    /// <summary>Called by the panel's animation when its tabs may come in.</summary>
    public void TabListEnter() => Core.Event.Invoke(UIEventName.TabListEnter);
}
