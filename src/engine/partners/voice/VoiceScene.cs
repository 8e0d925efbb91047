namespace Tovan.Engine;

/// <summary>What the voice service tunes a room for.</summary>
public enum VoiceScene
{
    AudioCall,
}
