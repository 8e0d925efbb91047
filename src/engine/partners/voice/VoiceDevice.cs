namespace Tovan.Engine;

/// <summary>A microphone as the voice service knows it.</summary>
public sealed record VoiceDevice(string Id, string Name);
