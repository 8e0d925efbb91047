using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>The player's settings by key. Each write is announced after it is stored.</summary>
public interface ISettings
{
    void SetSetting(string key, int value);

    void SetSetting(string key, float value);

    /// <summary>False when the key was never set.</summary>
    bool GetSetting(string key, out int value);

    /// <summary>False when the key was never set.</summary>
    bool GetSetting(string key, out float value);

    bool IsHizCulling();

    void SetHizCulling(bool isOpen);

    bool IsEnableListenToOthersSoundEffects();

    void SetEnableListenToOthersSoundEffects(bool enable);

    int GetVoiceKbps();

    /// <summary>Kept between 1 and 192.</summary>
    void SetVoiceKbps(int value);

    RadialBlur RadialBlur();

    VehicleVFX VehicleVFX();

    DynamicCamera DynamicCamera();
}
