namespace Vantorra.Logic;

/// <summary>The sounds of a panel that looks like a small window.</summary>
public sealed class WindowSFX : WindowSoundBase
{
    protected override string? OpenSound => ControlSounds.WindowOpen;

    protected override string? CloseSound => ControlSounds.ClickClose;
}
