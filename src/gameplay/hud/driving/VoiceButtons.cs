using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Hear the others, let them hear you. The pictures follow what the voice module says, not the press.</summary>
internal sealed class VoiceButtons : HudSection
{
    /// <summary>After so many seconds with an open microphone the server counts the player as one who talks.</summary>
    private const float SecondsToReport = 10;

    private readonly IVoiceManager? _voiceManager = Kernel.Inst.GetModule<IVoiceManager>();
    private readonly Image _speaker;
    private readonly Image _microphone;
    private readonly string[] _pictures;
    private float _duration;
    private bool _isReported;

    public VoiceButtons(MatchHud hud) : base(hud)
    {
        _speaker = hud.Parts.SpeakerIcon;
        _microphone = hud.Parts.MicrophoneIcon;
        _pictures = hud.IsTeam
            ? ["GameHUD/Atlas/Img_operate_soundoff", "GameHUD/Atlas/Img_operat_sound", "GameHUD/Atlas/Img_operat_microphone", "GameHUD/Atlas/Img_operate_Microphoneoff"]
            : ["GameInputController/Atlas/LabaOff_Ingame", "GameInputController/Atlas/Laba_Ingame", "GameInputController/Atlas/Huatong_Ingame", "GameInputController/Atlas/HuatongOff_Ingame"];
        hud.Parts.BtnMuteAudio.Clicked.Add(OnBtnMuteAudioClick);
        hud.Parts.BtnCapterAudio.Clicked.Add(OnBtnCapterAudioClick);
        this.Listen(UIEventName.VoiceMuteAudioUpdate, UpdateMuteAudioState);
        this.Listen(UIEventName.VoiceCaptureAudioUpdate, UpdateCapterAudioState);
        this.Listen(UIEventName.VoiceOnEnterVoiceRoom, ShowBoth);
        ShowBoth();
    }

    public override void OnUpdate(float dt)
    {
        if (Hud.IsTeam || _isReported || _voiceManager?.IsCapterAudio() != true)
        {
            return;
        }

        _duration += dt;
        if (_duration >= SecondsToReport)
        {
            _isReported = true;
            GameLogicConnection.Inst?.RequestReportVoiceStatusReq(1);
        }
    }

    private void OnBtnMuteAudioClick()
    {
        _voiceManager?.MuteAudio(!_voiceManager.IsMuteAudio());
        Track("喇叭");
    }

    private void OnBtnCapterAudioClick()
    {
        _voiceManager?.CaptureAudio(!_voiceManager.IsCapterAudio());
        Track("麦克风");
    }

    private void Track(string button)
    {
        if (!Hud.IsTeam)
        {
            ThinkingDataImp.ModeTypeTrackAppClick("游戏页", button, -1);
        }
    }

    private void ShowBoth()
    {
        UpdateMuteAudioState(_voiceManager?.IsMuteAudio() == true);
        UpdateCapterAudioState(_voiceManager?.IsCapterAudio() == true);
    }

    private void UpdateMuteAudioState(bool isMute) => Show(_speaker, _pictures[isMute ? 0 : 1]);

    private void UpdateCapterAudioState(bool isCapture) => Show(_microphone, _pictures[isCapture ? 2 : 3]);

    private static void Show(Image image, string picture) =>
        image.Sprite = Kernel.Inst.Assets?.Load<Sprite>($"Assets/Vantorra/Qavi/GamePlay/{picture}.png");
}
