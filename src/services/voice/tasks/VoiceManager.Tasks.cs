using System.Globalization;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Voice.Consts;

namespace Tovan.Voice;

/// <content>Entering and leaving take their time, so they run one after another.</content>
public sealed partial class VoiceManager
{
    private readonly Queue<IVoiceTask> _voiceTasks = new();
    private IVoiceTask? _currentTask;

    public void EnterRoom(string uid, string roomId, bool isSingleMode, Action<bool>? callBack)
    {
        _playerUid = int.Parse(uid, CultureInfo.InvariantCulture);
        _voiceTasks.Enqueue(new EnterTask(this, uid, roomId, isSingleMode, callBack));
        OnTaskEnqueue();
    }

    public void ExitRoom(Action<bool>? callBack)
    {
        _voiceTasks.Enqueue(new ExitTask(this, callBack));
        OnTaskEnqueue();
    }

    /// <summary>The voice service's answer to an entry; above 0 the player is in.</summary>
    public void OnEnterRoom(int result)
    {
        _muteRemoteState.Clear();
        _userControl.AddUser("");
        _currentTask?.InvokeCallBack(result > 0);
        if (voiceSDK is not null && _data is not null)
        {
            voiceSDK.MuteAudio(_data.MuteLocalAudio);
            voiceSDK.CapterAudio(_data.CaptureAudio);
            float volume = Kernel.Inst.GetModule<IAudioManager>()?.GetVolume(EAudioPos.VoiceVolume, EAudioType.Voice) ?? 1;
            int percent = MathEx.ToInt(volume * 100);
            voiceSDK.SetAudioCaptureVolume(percent);
            voiceSDK.SetAudioPlayoutVolume(percent);
        }

        Kernel.Event.Invoke(UIEventName.VoiceOnEnterVoiceRoom);
        if (!_isSingleMode && !MicrophonePermission.IsGranted && Kernel.LocalSave.GetInt(RtcManagerConst.HasUserAuthorizedPermission) == 0)
        {
            Kernel.LocalSave.SetInt(RtcManagerConst.HasUserAuthorizedPermission, 1);
        }
    }

    /// <summary>The voice service's answer to an exit; 0 when the player is out.</summary>
    public void OnExitRoom(int reason)
    {
        _currentTask?.InvokeCallBack(reason == 0);
        _userControl.Release();
        _usersCollect.Release();
        _muteRemoteState.Clear();
        _allPlayerPos.Clear();
    }

    private void OnTaskEnqueue()
    {
        if (_currentTask is null)
        {
            EnterNextTask();
        }
    }

    private void OnTaskComplete()
    {
        _currentTask = null;
        EnterNextTask();
    }

    private void EnterNextTask()
    {
        while (_voiceTasks.TryPeek(out IVoiceTask? next))
        {
            if (next is EnterTask entry && IsInRoom())
            {
                if (entry.RoomId == GetRoomId())
                {
                    _voiceTasks.Dequeue();
                    continue;
                }

                // The entry stays first in the queue until the old room is left.
                next = new ExitTask(this, null);
            }
            else
            {
                _voiceTasks.Dequeue();
            }

            _currentTask = next;
            next.Excute();
            return;
        }
    }
}
