using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Settings;

/// <summary>Keeps the player's settings in the local store and tells everybody who watches them.</summary>
public sealed class ModuleSettings : BaseModule, ISettings
{
    /// <summary>Stands for a key that was never set, so it cannot be a value.</summary>
    public const int INVALID_VALUE = int.MinValue;

    public const float INVALID_FLOAT_VALUE = -float.MaxValue;

    private const int MaxVoiceKbps = 192;

    private ICore? _core;

    public override string GetModuleName() => ModuleNameConst.SettingsModuleName;

    public override void OnRegister(ICore core)
    {
        _core = core;
        core.RegisterInterface<ISettings, ModuleSettings>(this);
    }

    public void SetSetting(string key, int value)
    {
        Kernel.LocalSave.SetInt(key, value);
        Kernel.Event.Invoke(EventName.ON_SETTING_UPDATE, key, value);
    }

    public void SetSetting(string key, float value)
    {
        Kernel.LocalSave.SetFloat(key, value);
        Kernel.Event.Invoke(EventName.ON_FLOAT_SETTING_UPDATE, key, value);
    }

    public bool GetSetting(string key, out int value)
    {
        value = Kernel.LocalSave.GetInt(key, INVALID_VALUE);
        return value != INVALID_VALUE;
    }

    public bool GetSetting(string key, out float value)
    {
        value = Kernel.LocalSave.GetFloat(key, INVALID_FLOAT_VALUE);
        return value != INVALID_FLOAT_VALUE;
    }

    public bool IsHizCulling() => Read(SettingsKey.HizCullingSettingsKey, 0) == 1;

    public void SetHizCulling(bool isOpen)
    {
        SetSetting(SettingsKey.HizCullingSettingsKey, isOpen ? 1 : 0);
        _core?.GetModule<IGamePlay>()?.HizCullSwitch(isOpen);
    }

    public bool IsEnableListenToOthersSoundEffects() => Read(SettingsKey.ListenToOthersSoundEffectsSettingsKey, 0) == 1;

    public void SetEnableListenToOthersSoundEffects(bool enable) => SetSetting(SettingsKey.ListenToOthersSoundEffectsSettingsKey, enable ? 1 : 0);

    public int GetVoiceKbps() => Read(SettingsKey.VoiceKbpsSettingsKey, MaxVoiceKbps);

    public void SetVoiceKbps(int value) => SetSetting(SettingsKey.VoiceKbpsSettingsKey, Math.Clamp(value, 1, MaxVoiceKbps));

    public RadialBlur RadialBlur() => (RadialBlur)Read(SettingsKey.RadialBlur, (int)LogicDefines.Enums.RadialBlur.Disable);

    public VehicleVFX VehicleVFX() => (VehicleVFX)Read(SettingsKey.VehicleVFX, (int)LogicDefines.Enums.VehicleVFX.Only_Oneself);

    public DynamicCamera DynamicCamera() => (DynamicCamera)Read(SettingsKey.DynamicCamera, (int)LogicDefines.Enums.DynamicCamera.Enable);

    private int Read(string key, int otherwise) => GetSetting(key, out int value) ? value : otherwise;
}
