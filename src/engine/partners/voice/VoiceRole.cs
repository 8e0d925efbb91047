namespace Tovan.Engine;

/// <summary>Whether somebody may talk in a voice room.</summary>
public enum VoiceRole
{
    Anchor,
    Audience,
}
