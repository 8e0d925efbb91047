namespace Tovan.Engine.Sound;

/// <summary>Where a sound event stands. It is the same whether or not anybody can hear it.</summary>
public enum SoundState
{
    Playing,

    /// <summary>Held at a point until the game lets it go on. No event of ours does so; callers may ask all the same.</summary>
    Sustaining,

    Stopped,

    /// <summary>Told to play; its start is reported in the next frame.</summary>
    Starting,

    /// <summary>Fading out.</summary>
    Stopping,
}
