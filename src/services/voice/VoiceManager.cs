using System.Globalization;
using System.Numerics;
using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Voice.Rtc;

namespace Tovan.Voice;

/// <summary>Brings the player into the voice room of the team or match, and keeps microphone and speaker as the player wants them.</summary>
public sealed partial class VoiceManager : BaseModule, IVoiceManager
{
    private readonly UserControl _userControl = new();
    private readonly VoiceChatUsersCollect _usersCollect = new();
    private VoiceDataBase? _data;
    private string _currentRoomId = "";
    private double _voiceTrackStartTime;
    private bool _isSingleMode;
    private int _playerUid;

    /// <summary>None before the module is initialised.</summary>
    public IVoiceSDK? voiceSDK { get; private set; }

    public override string GetModuleName() => ModuleNameConst.VoiceModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<IVoiceManager, VoiceManager>(this);

    public override GameTask<TvException?> Initialize(ICore core)
    {
        voiceSDK = new RtcVoiceImplement();
        _data = new RtcVoiceData();
        _usersCollect.Init();
        Kernel.TimeMachine.RegisterUpdate(UpdatePlayerPosition);
        return base.Initialize(core);
    }

    public override void AfterStart(ICore core)
    {
        this.Listen(CoreEvent.ApplicationFocusChanged, OnFocusChanged);
        this.Listen(UIEventName.VoiceCaptureAudioUpdate, OnCaptureAudioUpdate);
    }

    public override void Shut(ICore core)
    {
        Kernel.TimeMachine.RemoveUpdate(UpdatePlayerPosition);

        // Nobody could switch the microphone off afterwards. Without the service an entry under way comes to nothing.
        _voiceTasks.Clear();
        voiceSDK?.ExitRoom();
        voiceSDK = null;
    }

    public void Enable3DSpatialAudioEffect(bool enable)
    {
    }

    public void Set3DSpatialReceivingRange(string uid, int range)
    {
    }

    public void UpdateSelfPosition(Vector3 pos)
    {
    }

    public void CaptureAudio(bool value)
    {
        if (value && !MicrophonePermission.IsGranted)
        {
            AskForMicrophone().Forget();
            return;
        }

        _data!.CaptureAudio = value;
        voiceSDK?.CapterAudio(value);
        Kernel.Event.Invoke(UIEventName.VoiceCaptureAudioUpdate, value);
        if (value)
        {
            Kernel.LocalSave.SetInt(LocalSaveConst.CaptureAudioOnPermissionDenied, 0);
        }
    }

    public void MuteAudio(bool value)
    {
        _data!.MuteLocalAudio = value;
        voiceSDK?.MuteAudio(value);
        Kernel.Event.Invoke(UIEventName.VoiceMuteAudioUpdate, value);
    }

    public void SetAudioCaptureVolume(int value) => voiceSDK?.SetAudioCaptureVolume(value);

    public void SetAudioPlayoutVolume(int value) => voiceSDK?.SetAudioPlayoutVolume(value);

    public bool IsCapterAudio() => MicrophonePermission.IsGranted && _data!.CaptureAudio;

    public bool IsMuteAudio() => _data!.MuteLocalAudio;

    public bool IsInRoom() => !string.IsNullOrEmpty(_currentRoomId);

    public string GetRoomId() => _currentRoomId;

    public string CombineRoomIdAndTeamId(int roomId, int gameMode, string? teamId)
    {
        string room = roomId.ToString(CultureInfo.InvariantCulture);

        // The match knows its mode best: a caller's may still be that of the waiting room.
        return VoiceModes.IsOneRoomForAll(VoiceModes.Current) ? room : room + (teamId ?? "").PadLeft(2, '0');
    }

    public void SetStateKeyString(int state, int gameMode, bool isInTeam)
    {
        if (_data is null || voiceSDK is null || _data.SetStateKeyString(state, gameMode, isInTeam))
        {
            return;
        }

        voiceSDK.CapterAudio(_data.CaptureAudio);
        voiceSDK.MuteAudio(_data.MuteLocalAudio);
    }

    public void SetRoomId(string roomId) => _currentRoomId = roomId;

    public void SetIsSingleMode(bool isSingleMode) => _isSingleMode = isSingleMode;

    public void SetVoiceTrackStartTime() => _voiceTrackStartTime = Clock.RealTime;

    /// <summary>Makes the voice service ready for an entry.</summary>
    private void setPrivateConfig() => (voiceSDK as RtcVoiceImplement)?.InitVoiceCloud();

    /// <summary>After a refusal the system does not ask again: the lobby shows the player where to allow it.</summary>
    private async GameTask AskForMicrophone()
    {
        if (Kernel.LocalSave.GetInt(LocalSaveConst.CaptureAudioOnPermissionDenied) != 0)
        {
            Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.CaptureAudioPermissionConfirm();
        }
        else if (await MicrophonePermission.Request())
        {
            CaptureAudio(true);
        }
        else
        {
            Kernel.LocalSave.SetInt(LocalSaveConst.CaptureAudioOnPermissionDenied, 1);
        }
    }

    private void OnCaptureAudioUpdate(bool isOn)
    {
        if (!isOn)
        {
            return;
        }

        // The system may have allowed the microphone only after the room was entered.
        voiceSDK?.CapterAudio(true);

        // Who wants to talk wants to hear the answer.
        if (IsMuteAudio())
        {
            MuteAudio(false);
        }
    }

    private void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus && IsInRoom())
        {
            TrackDuration();
            SetVoiceTrackStartTime();
        }
    }

    private void TrackDuration()
    {
        int duration = MathEx.ToInt(Clock.RealTime - _voiceTrackStartTime);
        if (duration >= 1)
        {
            Kernel.Inst.GetModule<ISdk>()?.TrackEvent("VoiceDuration", new()
            {
                ["channel"] = voiceSDK?.GetChannelName(),
                ["game_type"] = Const.GameType,
                ["rid"] = _currentRoomId,
                ["event_duration"] = duration,
            });
        }
    }
}
