namespace Tovan.Voice;

/// <summary>What the game needs of a voice service. Entries and exits are answered to the voice module in a later frame.</summary>
public interface IVoiceSDK
{
    /// <summary>Names the service in events.</summary>
    string GetChannelName();

    void EnterRoom(uint sdkId, string sigId, string uid, string roomId, VoiceDataBase data);

    void ExitRoom();

    /// <summary>Microphone on or off.</summary>
    void CapterAudio(bool value);

    /// <summary>True silences all others.</summary>
    void MuteAudio(bool value);

    /// <summary>0 to 100.</summary>
    void SetAudioCaptureVolume(int value);

    /// <summary>1 is the volume of media, 2 that of calls, 0 leaves it to the system.</summary>
    void SetSystemVolumeType(int volumeType);

    /// <summary>0 to 100.</summary>
    void SetAudioPlayoutVolume(int value);

    void MuteRemoteAudio(string uid, bool value);

    /// <summary>0 to 100.</summary>
    void SetRemoteAudioVolume(string uid, int volume);
}
