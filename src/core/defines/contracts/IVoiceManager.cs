using System.Numerics;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>Talking with the players of the same room, team or match.</summary>
public interface IVoiceManager
{
    /// <summary>Voices have no place in the world: the three operations for that do nothing.</summary>
    void Enable3DSpatialAudioEffect(bool enable);

    void Set3DSpatialReceivingRange(string uid, int range);

    void UpdateSelfPosition(Vector3 pos);

    /// <summary>Entries and exits wait for each other. Another room is left first; an entry to the current one is dropped without an answer.</summary>
    void EnterRoom(string uid, string roomId, bool isSingleMode, Action<bool>? callBack);

    void ExitRoom(Action<bool>? callBack);

    /// <summary>Switches the microphone; on also switches the speaker on.</summary>
    void CaptureAudio(bool value);

    /// <summary>True silences all others.</summary>
    void MuteAudio(bool value);

    /// <summary>0 to 100.</summary>
    void SetAudioCaptureVolume(int value);

    /// <summary>0 to 100.</summary>
    void SetAudioPlayoutVolume(int value);

    void MuteRemoteAudio(string uid, bool value);

    /// <summary>Whether the microphone is on; never without the system's permission.</summary>
    bool IsCapterAudio();

    bool IsMuteAudio();

    bool IsInRoom();

    /// <summary>Empty outside a room.</summary>
    string GetRoomId();

    /// <summary>The voice room of a match: one for all where everybody drives alone, else one for each team.</summary>
    string CombineRoomIdAndTeamId(int roomId, int gameMode, string? teamId);

    /// <summary>Chooses the switches of a situation; the player sets them for each kind of match and for waiting rooms apart.</summary>
    void SetStateKeyString(int state, int gameMode, bool isInTeam);

    bool IsTalking(string uid);
}
