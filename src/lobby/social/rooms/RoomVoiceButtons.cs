using Qavi;
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Loudspeaker and microphone of a room. Their pictures follow the voices, not the press.</summary>
internal sealed class RoomVoiceButtons
{
    private const string Atlas = "Assets/Vantorra/Qavi/GamePlay/GameHUD/Atlas/";

    private readonly TovanImage _speaker;
    private readonly TovanImage _microphone;

    public RoomVoiceButtons(ILifetime owner, TovanButton mute, TovanImage speaker, TovanButton capture, TovanImage microphone)
    {
        (_speaker, _microphone) = (speaker, microphone);
        mute.Clicked.Add(static () => Voice?.MuteAudio(!Voice.IsMuteAudio()));
        capture.Clicked.Add(static () => Voice?.CaptureAudio(!Voice.IsCapterAudio()));
        owner.Listen(UIEventName.VoiceMuteAudioUpdate, UpdateMuteAudioState);
        owner.Listen(UIEventName.VoiceCaptureAudioUpdate, UpdateCapterAudioState);
        UpdateMuteAudioState(Voice?.IsMuteAudio() == true);
        UpdateCapterAudioState(Voice?.IsCapterAudio() == true);
    }

    private static IVoiceManager? Voice => Kernel.Inst.GetModule<IVoiceManager>();

    private void UpdateMuteAudioState(bool isMuted) => _speaker.Sprite = Picture(isMuted ? "Img_operate_soundoff" : "Img_operat_sound");

    private void UpdateCapterAudioState(bool isOn) => _microphone.Sprite = Picture(isOn ? "Img_operat_microphone" : "Img_operate_Microphoneoff");

    private static Sprite? Picture(string name) => Kernel.Inst.Assets!.Load<Sprite>($"{Atlas}{name}.png");
}
