using System.Numerics;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Sound;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>Music, single sounds and spoken guide lines by their event paths, and the player's volumes.</summary>
public interface IAudioManager
{
    /// <summary>Brings every stored volume to its buses.</summary>
    void InitAudioVolume();

    bool GetBackGroundInstance(string path, out SoundEvent? instance);

    /// <summary>Plays the music from its beginning and pauses all other.</summary>
    void PlayBackGround(string path, Action<SoundNotices, SoundEvent>? callback, EEventCallbackType callBackMask);

    bool IsPlayingBGM(string path);

    void StopAllBackGround(EStopMode stopMode);

    void StopBackGround(string path, EStopMode stopMode);

    void PauseBackGround(string path);

    /// <summary>Goes on where the music was paused, and pauses all other.</summary>
    void ResumeBackGround(string path);

    void PauseOthersMusic(string path);

    /// <summary>Heard at once; kept for the next start with <paramref name="saveData"/>.</summary>
    void SetVolume(EAudioPos pos, EAudioType type, float volume, bool saveData);

    /// <summary>The stored volume, 0 to 1.</summary>
    float GetVolume(EAudioPos pos, EAudioType type);

    void PlayEffect(string effectName, Vector3 position);

    /// <summary>The sound moves with the object.</summary>
    void PlayEffect(string path, SceneObject sceneObject);

    /// <summary>Cuts off the line that is being spoken.</summary>
    void PlayGuideVoice(string path, SceneObject sceneObject);

    void StopGuideVoice();
}
