namespace Tovan.Engine;

/// <summary>What a voice connection gives up first when the network is slow, and who decides that.</summary>
public readonly record struct VoiceQuality(VoicePreference Preference, VoiceControlMode ControlMode);
