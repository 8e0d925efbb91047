namespace QaviBind;

/// <summary>Whether a change shows at once.</summary>
public enum UITransitionModeEnum
{
    Instant = 0,
    Fade = 1,
}
