namespace Tovan.Engine;

/// <summary>What matters more on a slow network.</summary>
public enum VoicePreference
{
    None,
    Smooth,
    Clear,
}
