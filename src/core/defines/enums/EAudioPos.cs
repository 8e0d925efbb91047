namespace Tovan.CoreDefines.Enums;

/// <summary>Where a volume counts. In and outside of matches share theirs.</summary>
public enum EAudioPos
{
    InGame = 1,
    OutsideGame = 2,
    MainVolume = 3,
    VoiceVolume = 4,
}
