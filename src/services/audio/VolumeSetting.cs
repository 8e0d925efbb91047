using Tovan.CoreDefines.Enums;
using Tovan.Engine.Sound;

namespace Tovan.AudioManager;

/// <summary>One of the player's volumes: where it is stored and which buses follow it.</summary>
internal sealed record VolumeSetting(string Key, float Default, params string[] Buses)
{
    private static readonly VolumeSetting s_effects = new("InGameSFXVolume", 1, "bus:/Engine", "bus:/Game", "bus:/Ui", "bus:/Vocals", "bus:/SidechainSound");
    private static readonly VolumeSetting s_music = new("InGameBkVolume", 0.5f, "bus:/BGM");
    private static readonly VolumeSetting s_main = new("InGameMainVolume", 0.75f, SoundBus.MasterPath);

    /// <summary>The voice service has no bus: it asks for its volume when a room is entered. Players' files have it under the empty key.</summary>
    private static readonly VolumeSetting s_voice = new("", 0.5f);

    public static VolumeSetting Of(EAudioPos pos, EAudioType type) => (pos, type) switch
    {
        (EAudioPos.MainVolume, _) => s_main,
        (EAudioPos.InGame or EAudioPos.OutsideGame, EAudioType.SFX) => s_effects,
        (EAudioPos.InGame or EAudioPos.OutsideGame, EAudioType.Bk) => s_music,
        _ => s_voice,
    };
}
