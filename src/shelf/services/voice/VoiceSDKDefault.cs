/*
 * Acts as a voice service without any sound. Entering or leaving a room starts Answer, which
 * reports to the voice module after a delay; the calls that set audio are accepted and ignored.
 */
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Voice;

/// <summary>A voice service that lets everybody in and does nothing else.</summary>
public sealed class VoiceSDKDefault : IVoiceSDK
{
    private const double AnswerSeconds = 1;

    public string GetChannelName() => "default";

    public void EnterRoom(uint sdkId, string sigId, string uid, string roomId, VoiceDataBase data) =>
        Answer(static module => module.OnEnterRoom(200)).Forget();

    public void ExitRoom() => Answer(static module => module.OnExitRoom(0)).Forget();

    public void CapterAudio(bool value)
    {
    }

    public void MuteAudio(bool value)
    {
    }

    public void SetAudioCaptureVolume(int value)
    {
    }

    public void SetSystemVolumeType(int volumeType)
    {
    }

    public void SetAudioPlayoutVolume(int value)
    {
    }

    public void MuteRemoteAudio(string uid, bool value)
    {
    }

    public void SetRemoteAudioVolume(string uid, int volume)
    {
    }

    private static async GameTask Answer(Action<VoiceManager> answer)
    {
        await GameTask.Delay(AnswerSeconds);
        // The module is looked up after the wait, so the answer goes to the one registered by
        // then. With none, or one that is not a VoiceManager, it is dropped.
        if (Kernel.Inst.GetModule<IVoiceManager>() is VoiceManager module)
        {
            answer(module);
        }
    }
}
