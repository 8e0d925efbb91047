namespace Vantorra.Logic;

/// <summary>A window with an opening sound of its own.</summary>
public sealed class PanelSFX2 : WindowSoundBase
{
    /// <summary>Path of the sound event at the opening.</summary>
    public string? reference;

    public bool playCloseEffect = true;

    protected override string? OpenSound => reference;

    protected override string? CloseSound => playCloseEffect ? ControlSounds.PanelClose : null;

    protected override bool IsForPanelsOnly => false;
}
