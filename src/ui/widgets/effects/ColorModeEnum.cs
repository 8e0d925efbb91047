namespace QaviFramework;

/// <summary>How a colour is laid over a picture.</summary>
public enum ColorModeEnum
{
    Blend = 0,
    Additive = 1,
    Screen = 2,
}
