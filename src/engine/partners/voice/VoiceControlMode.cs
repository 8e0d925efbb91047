namespace Tovan.Engine;

/// <summary>Who adapts a voice connection to the network.</summary>
public enum VoiceControlMode
{
    Client,
    Server,
}
