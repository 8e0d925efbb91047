using Tovan.Engine;

namespace Tovan.Voice.Rtc;

/// <summary>The player's switches, and how the voice connection is tuned.</summary>
public sealed class RtcVoiceData : VoiceDataBase
{
    private const string NetEnvKey = "NetEnv";

    private VoiceQuality _qosParams;

    public event ChangeQosParamHandler? DoQosParamChange;

    public VoiceQuality QosParams
    {
        get => _qosParams;
        set
        {
            _qosParams = value;
            DoQosParamChange?.Invoke();
        }
    }

    /// <summary>Prefers an even flow to a clear one.</summary>
    public void Init() => QosParams = new VoiceQuality(VoicePreference.Smooth, VoiceControlMode.Client);

    public int GetNetEnv() => Kernel.LocalSave.GetInt(NetEnvKey);

    public void SetNetEnv(int value) => Kernel.LocalSave.SetInt(NetEnvKey, value);

    public VoiceScene GetAppScene() => VoiceScene.AudioCall;
}
