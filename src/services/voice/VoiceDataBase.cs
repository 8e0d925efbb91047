using Room;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Voice.Consts;

namespace Tovan.Voice;

/// <summary>The player's microphone and speaker switches, kept apart for each kind of situation.</summary>
public class VoiceDataBase
{
    private string _capterKey = RtcManagerConst.CapterKeyWait;
    private string _muteKey = RtcManagerConst.MuteKeyWait;
    private bool isCapterDirty = true;
    private bool isMuteDirty = true;
    private bool _isCaptureAudio = true;
    private bool _isMuteLocalAudio;

    /// <summary>The microphone is on.</summary>
    public bool CaptureAudio
    {
        get => Read(_capterKey, ref isCapterDirty, ref _isCaptureAudio);
        set => Write(_capterKey, value, ref isCapterDirty, ref _isCaptureAudio);
    }

    /// <summary>The speaker is off: the player hears nobody.</summary>
    public bool MuteLocalAudio
    {
        get => Read(_muteKey, ref isMuteDirty, ref _isMuteLocalAudio);
        set => Write(_muteKey, value, ref isMuteDirty, ref _isMuteLocalAudio);
    }

    private static ILocalSave Store => Kernel.LocalSave;

    /// <summary>True when the same switches stay in charge.</summary>
    public bool SetStateKeyString(int state, int gameMode, bool isInTeam)
    {
        (string Capter, string Mute) before = (_capterKey, _muteKey);
        (_capterKey, _muteKey) = KeysOf(state, (GameMode)gameMode);
        SetDefaultMuteValue();
        SetDefaultVoiceValue(state, gameMode, isInTeam);
        isCapterDirty = isMuteDirty = true;
        return before == (_capterKey, _muteKey);
    }

    private static (string Capter, string Mute) KeysOf(int state, GameMode mode) => mode switch
    {
        _ when state != (int)RoomState.RoomStateGaming => (RtcManagerConst.CapterKeyWait, RtcManagerConst.MuteKeyWait),
        GameMode.FreeRoam => (RtcManagerConst.CapterKeyFreeRoam, RtcManagerConst.MuteKeyFreeRoam),
        _ when VoiceModes.IsAlone(mode) => (RtcManagerConst.CapterKeyOtherMode, RtcManagerConst.MuteKeyOtherMode),
        _ => (RtcManagerConst.CapterKeyTeamMode, RtcManagerConst.MuteKeyTeamMode),
    };

    private static bool Read(string key, ref bool isDirty, ref bool value)
    {
        if (isDirty)
        {
            isDirty = false;
            value = Store.GetInt(key) == 1;
        }

        return value;
    }

    private static void Write(string key, bool newValue, ref bool isDirty, ref bool value)
    {
        isDirty = false;
        value = newValue;
        Store.SetInt(key, newValue ? 1 : 0);
    }

    private void SetDefaultMuteValue()
    {
        if (!Store.HasKey(_muteKey))
        {
            Store.SetInt(_muteKey, 0);
        }
    }

    /// <summary>Team mates want to hear each other; among strangers the microphone stays off until the player wants it.</summary>
    private void SetDefaultVoiceValue(int state, int gameMode, bool isInTeam)
    {
        if (Store.HasKey(_capterKey))
        {
            return;
        }

        bool isMatch = state == (int)RoomState.RoomStateGaming;
        bool isAmongStrangers = isMatch && VoiceModes.IsOneRoomForAll((GameMode)gameMode);
        Store.SetInt(_capterKey, isAmongStrangers ? 0 : 1);
        if (!isAmongStrangers && (isMatch || isInTeam))
        {
            RequestUserPermission().Forget();
        }
    }

    private async GameTask RequestUserPermission()
    {
        if (MicrophonePermission.IsGranted)
        {
            return;
        }

        // The player may take their time, and be among strangers by then.
        string key = _capterKey;
        if (await MicrophonePermission.Request())
        {
            OnPermissionAgree(key);
        }
        else
        {
            OnPermissionDenied(key);
        }
    }

    private void OnPermissionAgree(string key)
    {
        Store.SetInt(key, 1);
        if (key == _capterKey)
        {
            Kernel.Event.Invoke(UIEventName.VoiceCaptureAudioUpdate, true);
        }
    }

    private static void OnPermissionDenied(string key) => Store.SetInt(key, 0);
}
