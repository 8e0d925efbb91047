using System.Globalization;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Voice.Rtc;

/// <summary>Brings the voice module and the voice service together.</summary>
public sealed class RtcVoiceImplement : IVoiceSDK, IVoiceListener
{
    private const int VolumeReportMilliseconds = 300;
    private const int Refused = -1;

    private RtcVoiceData? _mData;
    private VoiceManager? _mgr;
    private bool _isWantedInRoom;

    /// <summary>None before the first entry.</summary>
    public VoiceRoom? VoiceCloud { get; private set; }

    public string GetChannelName() => "local";

    public void InitVoiceCloud()
    {
        VoiceCloud ??= VoiceRoom.Shared;
        VoiceCloud.Listener = this;
    }

    public void EnterRoom(uint sdkId, string sigId, string uid, string roomId, VoiceDataBase data)
    {
        _mgr = Kernel.Inst.GetModule<IVoiceManager>() as VoiceManager;
        _mData = (RtcVoiceData)data;
        InitVoiceCloud();
        Log.Info(VoiceRoom.Version);
        VoiceCloud!.VolumeReportMilliseconds = VolumeReportMilliseconds;
        if (!uint.TryParse(roomId, NumberStyles.None, CultureInfo.InvariantCulture, out uint room))
        {
            Kernel.Log.Error("There is no voice room '{0}': rooms have numbers up to {1}.", roomId, uint.MaxValue);
            Refuse().Forget();
            return;
        }

        VoiceEntry entry = new(sdkId, uid, sigId, room, VoiceRole.Anchor, _mData.GetAppScene());
        VoiceCloud.Enter(entry);
        _isWantedInRoom = true;
        SetLocalAVStatus();
        VoiceCloud.Quality = _mData.QosParams;
        Log.Info($"Scene:{entry.Scene}, Role:{entry.Role}, Qos-Prefer:{_mData.QosParams.Preference}, Qos-CtrlMode:{_mData.QosParams.ControlMode}");
    }

    public void ExitRoom()
    {
        _isWantedInRoom = false;
        VoiceCloud?.Leave();
    }

    /// <summary>Outside a room the microphone stays off, whatever the switch says: the next entry turns it on.</summary>
    public void CapterAudio(bool value)
    {
        if (value && _isWantedInRoom)
        {
            VoiceCloud?.StartCapture();
        }
        else
        {
            VoiceCloud?.StopCapture();
        }
    }

    public void MuteAudio(bool value)
    {
        if (VoiceCloud is not null)
        {
            VoiceCloud.IsMuted = value;
        }
    }

    public void SetAudioCaptureVolume(int value)
    {
        if (VoiceCloud is not null)
        {
            VoiceCloud.CaptureVolume = Percent(value);
        }
    }

    public void SetSystemVolumeType(int volumeType)
    {
        if (VoiceCloud is not null)
        {
            VoiceCloud.Devices.SystemVolumeType = volumeType;
        }
    }

    public void SetAudioPlayoutVolume(int value)
    {
        if (VoiceCloud is not null)
        {
            VoiceCloud.PlaybackVolume = Percent(value);
        }
    }

    public void MuteRemoteAudio(string uid, bool value) => VoiceCloud?.Mute(uid, value);

    public void SetRemoteAudioVolume(string uid, int volume) => VoiceCloud?.SetVolume(uid, Percent(volume));

    public void OnRoomEntered(int result)
    {
        if (result <= 0)
        {
            _isWantedInRoom = false;
            CapterAudio(false);
        }

        _mgr?.OnEnterRoom(result);
    }

    public void OnRoomLeft(int reason)
    {
        _isWantedInRoom = false;
        _mgr?.OnExitRoom(reason);
    }

    public void OnRemoteUserEntered(string userId) => _mgr?.OnRemoteUserEnterRoom(userId);

    public void OnRemoteUserLeft(string userId, int reason) => _mgr?.OnRemoteUserLeaveRoom(userId, reason);

    public void OnUserAudioAvailable(string userId, bool isAvailable) => _mgr?.OnUserAudioAvailable(userId, isAvailable);

    public void OnUserVolumes(IReadOnlyList<VoiceVolume> volumes, uint count, uint total) => _mgr?.OnUserVoiceVolume(volumes, count, total);

    public void OnMicrophoneReady() => Kernel.Log.Info($"{VoiceCloud?.Devices.CurrentMicrophone}");

    public void OnError(string name, string message) => Kernel.Log.Error($"{nameof(RtcVoiceImplement)} logonError {name}, {message}");

    private static int Percent(int value) => Math.Clamp(value, 0, 100);

    private void SetLocalAVStatus()
    {
        CapterAudio(_mData!.CaptureAudio);
        MuteAudio(_mData.MuteLocalAudio);
    }

    private async GameTask Refuse()
    {
        await GameTask.NextFrame();
        OnRoomEntered(Refused);
    }
}
