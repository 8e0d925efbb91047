/*
 * Each key's value is its constant's own name through nameof, so renaming a constant changes the
 * key, and a volume stored under the old one is no longer found.
 */
namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The keys under which sound volumes are stored.</summary>
public static class GameSettingKey
{
    public const string InGameBkVolume = nameof(InGameBkVolume);
    public const string InGameSFXVolume = nameof(InGameSFXVolume);
    public const string MainVolume = nameof(MainVolume);
    public const string MainBackground = nameof(MainBackground);
    public const string MainSFX = nameof(MainSFX);
    public const string MainVoice = nameof(MainVoice);
}
