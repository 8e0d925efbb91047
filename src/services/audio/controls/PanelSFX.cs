namespace Vantorra.Logic;

/// <summary>The sounds of a panel that fills the screen.</summary>
public sealed class PanelSFX : WindowSoundBase
{
    protected override string? OpenSound => ControlSounds.PanelOpen;

    protected override string? CloseSound => ControlSounds.PanelClose;
}
