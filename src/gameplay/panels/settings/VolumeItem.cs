using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Vantorra.Logic;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How loud one kind of sound is.</summary>
internal sealed class VolumeItem
{
    private const string SoundToJudgeBy = "event:/Ui/Game_Common_Parking";

    private readonly EAudioPos _audioPos;
    private readonly EAudioType _audioType;
    private readonly VolumeRowParts _parts;

    /// <param name="row">Fresh from the template.</param>
    /// <param name="audioPos">Where the stored volume is read. Only the master volume is also written there; the others hold for hall and match alike.</param>
    public VolumeItem(Transform row, string title, EAudioPos audioPos, EAudioType audioType)
    {
        _audioPos = audioPos;
        _audioType = audioType;
        _parts = new VolumeRowParts(row);
        _parts.Name.Value = title;
        float volume = Audio?.GetVolume(audioPos, audioType) ?? 0;
        _parts.Slider.SetSilently(volume);
        ShowPercent(volume);
        _parts.Slider.Changed.Add(OnChanged);
        if (audioType == EAudioType.SFX)
        {
            // After the volume itself, so that it sounds as loud as it will be. Music is heard anyway.
            BrelSilderSFX example = _parts.Slider.SceneObject.AddComponent<BrelSilderSFX>();
            example.reference = SoundToJudgeBy;
            example.thresholdPercent = 0;
        }
    }

    private static IAudioManager? Audio => Kernel.Inst.GetModule<IAudioManager>();

    private void ShowPercent(float volume) => _parts.TxtPercent.Value = $"{(int)MathF.Ceiling(volume * 100)}%";

    private void OnChanged(float volume)
    {
        ShowPercent(volume);
        if (_audioPos == EAudioPos.MainVolume)
        {
            Audio?.SetVolume(_audioPos, _audioType, volume, saveData: true);
        }
        else
        {
            Audio?.SetVolume(EAudioPos.InGame, _audioType, volume, saveData: true);
            Audio?.SetVolume(EAudioPos.OutsideGame, _audioType, volume, saveData: true);
        }
    }
}
