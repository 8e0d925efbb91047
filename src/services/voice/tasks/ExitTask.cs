namespace Tovan.Voice;

public sealed partial class VoiceManager
{
    /// <summary>Leaves the voice room.</summary>
    public sealed class ExitTask(VoiceManager voiceManager, Action<bool>? callBack) : IVoiceTask
    {
        public void Excute()
        {
            if (voiceManager.IsInRoom())
            {
                voiceManager.voiceSDK?.ExitRoom();
            }
            else
            {
                InvokeCallBack(false);
            }
        }

        public void InvokeCallBack(bool succcess)
        {
            callBack?.Invoke(succcess);
            if (succcess)
            {
                voiceManager.TrackDuration();
                voiceManager.SetRoomId("");
            }

            voiceManager.OnTaskComplete();
        }
    }
}
