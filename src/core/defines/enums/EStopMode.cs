namespace Tovan.CoreDefines.Enums;

/// <summary>How a sound ends.</summary>
public enum EStopMode
{
    FadedOut = 0,
    Immediate = 1,
}
