namespace Tovan.Engine;

/// <summary>Hears from the voice service what happens, on the main thread.</summary>
public interface IVoiceListener
{
    /// <param name="result">Above 0 when the room was entered.</param>
    void OnRoomEntered(int result);

    /// <param name="reason">0 when that was wanted.</param>
    void OnRoomLeft(int reason);

    void OnRemoteUserEntered(string userId);

    void OnRemoteUserLeft(string userId, int reason);

    void OnUserAudioAvailable(string userId, bool isAvailable);

    /// <summary>An empty user id stands for the player.</summary>
    void OnUserVolumes(IReadOnlyList<VoiceVolume> volumes, uint count, uint total);

    void OnMicrophoneReady();

    void OnError(string name, string message);
}
