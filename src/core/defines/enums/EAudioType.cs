namespace Tovan.CoreDefines.Enums;

/// <summary>What a volume is for.</summary>
public enum EAudioType
{
    /// <summary>Background music.</summary>
    Bk = 1,

    /// <summary>Everything that happens in the game and on its screens.</summary>
    SFX = 2,

    /// <summary>Other players talking.</summary>
    Voice = 3,
}
