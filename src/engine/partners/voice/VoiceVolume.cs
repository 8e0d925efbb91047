namespace Tovan.Engine;

/// <summary>How loudly somebody talks, 0 to 100.</summary>
public readonly record struct VoiceVolume(string UserId, uint Volume);
