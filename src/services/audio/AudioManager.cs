/*
 * Plays background music, single effects and one spoken guide line, and applies the stored volumes
 * to the sound buses. Music is held in a dictionary by path: playing adds an entry, stopping
 * removes and releases it, and starting or resuming one piece pauses the others. The guide line
 * sits in a static field, and its callback turns the sound's start and end into game events.
 * Initialize brings the saved volumes to the buses, and Shut stops music and guide line.
 */
using System.Numerics;
using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Sound;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.AudioManager;

/// <summary>Plays the music, single sounds and spoken guide lines, and keeps the player's volumes.</summary>
public sealed class AudioManager : BaseModule, IAudioManager
{
    /// <summary>The guide line that is being spoken: one for the whole game.</summary>
    private static SoundEvent? curEventInstance;

    /// <summary>
    /// Holds paused music as well as playing music. Whoever takes an entry out must also stop and
    /// release it, as End does, or the sound can no longer be reached from here.
    /// </summary>
    private readonly Dictionary<string, SoundEvent> _backGroundAudioDic = [];

    public static SoundNotices PlaySoundCallBackEnumToMiddleware(EEventCallbackType mask) => mask switch
    {
        EEventCallbackType.ALL => SoundNotices.All,
        EEventCallbackType.STOP => SoundNotices.Stopped,
        _ => SoundNotices.None,
    };

    /// <summary>Whether the sound may fade out.</summary>
    public static bool StopModeToMiddleware(EStopMode mode) => mode != EStopMode.Immediate;

    /// <summary>Only the end of a sound can call an action.</summary>
    public static Action<SoundNotices, SoundEvent>? PlaySoundCallBackToMiddleware(Action action, SoundNotices kind) =>
        kind == SoundNotices.Stopped ? (_, _) => action() : null;

    public override string GetModuleName() => ModuleNameConst.AudioModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<IAudioManager, AudioManager>(this);

    public override GameTask<TvException?> Initialize(ICore core)
    {
        InitAudioVolume();
        return base.Initialize(core);
    }

    /// <summary>Nobody could stop it afterwards.</summary>
    public override void Shut(ICore core)
    {
        StopAllBackGround(EStopMode.Immediate);
        StopGuideVoice();
    }

    public void InitAudioVolume()
    {
        foreach (EAudioPos pos in (ReadOnlySpan<EAudioPos>)[EAudioPos.InGame, EAudioPos.OutsideGame])
        {
            // Reads the saved value, or the default if there is none, and writes it back. After
            // the first run the default is therefore stored, and changing it in the code no longer
            // affects that player.
            SetVolume(pos, EAudioType.Bk, GetVolume(pos, EAudioType.Bk), saveData: true);
            SetVolume(pos, EAudioType.SFX, GetVolume(pos, EAudioType.SFX), saveData: true);
        }

        // The main volume is applied to its buses but not written to the save.
        SetVolume(EAudioPos.MainVolume, EAudioType.Bk, GetVolume(EAudioPos.MainVolume, EAudioType.Bk), saveData: false);
    }

    public bool GetBackGroundInstance(string path, out SoundEvent? instance) => _backGroundAudioDic.TryGetValue(path, out instance);

    public void PlayBackGround(string path, Action<SoundNotices, SoundEvent>? callback, EEventCallbackType callBackMask)
    {
        if (_backGroundAudioDic.ContainsKey(path))
        {
            // The old instance must be released before its entry is overwritten below; otherwise
            // it would play on with nothing left here to stop it.
            StopBackGround(path, EStopMode.Immediate);
            Kernel.Log.Info("释放旧的背景音乐并创建新的背景音乐：" + path);
        }
        else
        {
            Kernel.Log.Info("创建新的背景音乐：" + path);
        }

        SoundEvent music = Sounds.Create(path);
        _backGroundAudioDic[path] = music;
        // Done before the start, so that two pieces are not heard together.
        PauseOthersMusic(path);
        music.Start();
        Kernel.Log.Info("播放背景音乐：" + path);
        if (callback is not null)
        {
            music.SetCallback(callback, PlaySoundCallBackEnumToMiddleware(callBackMask));
        }
    }

    /// <summary>
    /// Music that is still starting or already fading out counts as playing. An unknown path or an
    /// instance that is no longer valid gives false.
    /// </summary>
    public bool IsPlayingBGM(string path) =>
        _backGroundAudioDic.TryGetValue(path, out SoundEvent? music) && music.IsValid
        && music.State is SoundState.Playing or SoundState.Starting or SoundState.Stopping;

    public void StopAllBackGround(EStopMode stopMode)
    {
        foreach (SoundEvent music in _backGroundAudioDic.Values)
        {
            End(music, stopMode);
        }

        // Cleared only after the loop, once every instance has been stopped and released.
        _backGroundAudioDic.Clear();
    }

    public void StopBackGround(string path, EStopMode stopMode)
    {
        // An unknown path does nothing, so stopping twice does no harm.
        if (_backGroundAudioDic.Remove(path, out SoundEvent? music))
        {
            End(music, stopMode);
        }
    }

    public void PauseBackGround(string path)
    {
        if (FindValid(path) is { } music)
        {
            music.Paused = true;
        }
    }

    /// <summary>
    /// Has three outcomes: a path that was never played or was stopped is only logged as an error,
    /// a valid instance goes on where it was paused, and one that has become invalid is played anew
    /// from the start.
    /// </summary>
    public void ResumeBackGround(string path)
    {
        PauseOthersMusic(path);
        if (!_backGroundAudioDic.ContainsKey(path))
        {
            Kernel.Log.Error("恢复背景音乐：" + path + " 失败 根本没有在播这个音乐");
        }
        else if (FindValid(path) is { } music)
        {
            music.Paused = false;
        }
        else
        {
            // FindValid has just removed the dead entry, so this creates a new instance. The
            // callback given to the first PlayBackGround is not kept and is not called for the new
            // one.
            PlayBackGround(path, null, EEventCallbackType.ALL);
        }
    }

    public void PauseOthersMusic(string path)
    {
        foreach ((string other, SoundEvent music) in _backGroundAudioDic)
        {
            if (other != path)
            {
                music.Paused = true;
            }
        }
    }

    /// <summary>
    /// One setting can drive several buses. A bus that is not found is skipped, but the value is
    /// saved all the same and can be applied by a later call.
    /// </summary>
    public void SetVolume(EAudioPos pos, EAudioType type, float volume, bool saveData)
    {
        VolumeSetting setting = VolumeSetting.Of(pos, type);
        if (saveData)
        {
            Kernel.LocalSave.SetFloat(setting.Key, volume);
        }

        foreach (string path in setting.Buses)
        {
            if (SoundBus.Find(path) is { } bus)
            {
                bus.Volume = volume;
            }
        }
    }

    public float GetVolume(EAudioPos pos, EAudioType type)
    {
        VolumeSetting setting = VolumeSetting.Of(pos, type);
        return Kernel.LocalSave.GetFloat(setting.Key, setting.Default);
    }

    public void PlayEffect(string effectName, Vector3 position) => Sounds.PlayAt(effectName, position);

    public void PlayEffect(string path, SceneObject sceneObject) => Sounds.PlayAttached(path, sceneObject.Transform);

    public void PlayGuideVoice(string path, SceneObject sceneObject)
    {
        // Only one line speaks at a time, so the previous one is cut off and released before the
        // field is overwritten.
        StopGuideVoice();
        curEventInstance = CreateGuideVoice(path, sceneObject);
        // Set before Start, so that the notice of the start is not missed.
        curEventInstance.SetCallback(GuideVoiceStateChange);
        curEventInstance.Start();
    }

    public void StopGuideVoice()
    {
        // Forgotten before its end is told: nobody hears of a line that was cut off.
        SoundEvent? line = curEventInstance;
        curEventInstance = null;
        line?.Stop();
        line?.Release();
    }

    /// <summary>
    /// Only creates the line and ties it to the object. It neither starts it nor puts it into
    /// curEventInstance, so a caller from outside has to start and release it, and StopGuideVoice
    /// does not reach it.
    /// </summary>
    public SoundEvent CreateGuideVoice(string path, SceneObject sceneObject)
    {
        SoundEvent line = Sounds.Create(path);
        line.Follow(sceneObject.Transform);
        return line;
    }

    public void GuideVoiceStateChange(SoundNotices kind, SoundEvent instance)
    {
        // Notices of a line that was replaced or cut off are dropped, because the field then holds
        // another line or null.
        if (instance != curEventInstance)
        {
            return;
        }

        if (kind == SoundNotices.Started)
        {
            Kernel.Event.Invoke(EventName.GUIDE_VOICE_STARTED);
        }
        else if (kind == SoundNotices.Stopped)
        {
            Kernel.Event.Invoke(EventName.GUIDE_VOICE_STOPED);

            // A listener may have begun the next line already.
            instance.Release();
            // If a listener of the event above started line B while line A was ending, the field
            // already holds B and must keep it; clearing it would make B impossible to stop.
            curEventInstance = curEventInstance == instance ? null : curEventInstance;
        }
    }

    private static void End(SoundEvent music, EStopMode stopMode)
    {
        // Any mode but Immediate allows a fade.
        music.Stop(StopModeToMiddleware(stopMode));
        music.Release();
    }

    /// <summary>Music that somebody has given back meanwhile cannot be paused or go on.</summary>
    private SoundEvent? FindValid(string path)
    {
        // An unknown path also returns here, with null, because a failed lookup leaves music null.
        // Only an entry that exists but is no longer valid goes on to be removed.
        if (!_backGroundAudioDic.TryGetValue(path, out SoundEvent? music) || music.IsValid)
        {
            return music;
        }

        // This lookup changes the dictionary: the dead entry goes, so a later PlayBackGround
        // treats the path as new.
        _backGroundAudioDic.Remove(path);
        return null;
    }
}
