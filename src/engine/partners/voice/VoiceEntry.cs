namespace Tovan.Engine;

/// <summary>What the voice service wants to know before it lets somebody in.</summary>
/// <param name="Signature">Proves the user to the service. Never show or log it.</param>
public sealed record VoiceEntry(uint AppId, string UserId, string Signature, uint RoomId, VoiceRole Role, VoiceScene Scene)
{
    /// <summary>Without the signature.</summary>
    public override string ToString() => $"{UserId} in {RoomId}";
}
