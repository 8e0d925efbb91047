using Tovan.Engine.Drawing;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What can be set about the picture, for the hall and for matches.</summary>
internal static class GraphicsSettings
{
    private const int HighLevels = 3;
    private const int SmallMemoryMb = 4097;

    private static readonly string[] s_qualities = ["SettingsPanel.cs_7", "SettingsPanel.cs_28", "SettingsPanel.cs_8", "SettingsPanel_2", "SettingsPanel.cs_9", "SettingsPanel.cs_10"];
    private static readonly string[] s_steps = ["SettingsPanel.cs_34", "SettingsPanel.cs_35", "SettingsPanel.cs_36", "SettingsPanel.cs_37", "SettingsPanel.cs_38"];
    private static readonly string[] s_stepsFromOff = ["SettingsPanel.cs_41", "SettingsPanel.cs_35", "SettingsPanel.cs_36", "SettingsPanel.cs_37", "SettingsPanel.cs_38"];
    private static readonly string[] s_switch = ["SettingsPanel.cs_12", "SettingsPanel.cs_14"];
    private static readonly string[] s_cars = ["SettingsPanel.cs_12", "SettingsPanel.cs_16", "SettingsPanel.cs_17"];
    private static readonly string[] s_strengths = ["SettingsPanel.cs_12", "SettingsPanel.cs_19", "SettingsPanel.cs_20"];

    /// <summary>In the order of the page.</summary>
    public static IReadOnlyList<Row> Rows { get; } =
    [
        new("SettingsPanel.cs_11", SettingsKey.GraphicsHall, SettingsKey.Graphics, s_qualities, static (device, scene, value) => device.SetGraphicsLevel(scene, (EGraphicsLevel)value)),
        new("SettingsPanel.cs_39", SettingsKey.ResolutionLevelHall, SettingsKey.ResolutionLevel, s_steps, static (device, scene, value) => device.SetResolutionLevel(scene, (ResolutionLevel)value)),
        new("SettingsPanel.cs_40", SettingsKey.TAAQualityHall, SettingsKey.TAAQuality, s_steps, static (device, scene, value) => device.SetTAAQuality(scene, (TAAQualityLevel)value)),
        new("SettingsPanel.cs_42", SettingsKey.TAASharpnessHall, SettingsKey.TAASharpness, s_stepsFromOff, static (device, scene, value) => device.SetTAASharpness(scene, (TAASharpnessLevel)value)),
        new("SettingsPanel.cs_31", null, SettingsKey.AutoGraphicsLevel, s_switch, static (device, _, value) => device.SetAutoGraphicsLevel(value != 0)),
        new("SettingsPanel.cs_13", SettingsKey.HighFrameRateHall, SettingsKey.HighFrameRate, s_switch, static (device, scene, value) => device.SetFrameRateLevel(scene, (EFrameRateLevel)value)),
        new("SettingsPanel.cs_15", SettingsKey.ShadowsHall, SettingsKey.Shadows, s_switch, static (device, scene, value) => device.SetShadowEnabled(scene, value == 1)),
        new("SettingsPanel.cs_18", null, SettingsKey.VehicleVFX, s_cars, static (device, _, value) => device.SetVehicleVFX((VehicleVFX)value)),
        new("SettingsPanel.cs_21", null, SettingsKey.RadialBlur, s_strengths, static (device, _, value) => device.SetRadialBlur((RadialBlur)value)),
        new("SettingsPanel.cs_22", null, SettingsKey.DynamicCamera, s_switch, static (device, _, value) => device.SetDynamicCamera((DynamicCamera)value)),
    ];

    /// <summary>What this device can do of it.</summary>
    /// <returns>The highest choice; -1 hides the row.</returns>
    public static int MostOf(Row row, bool isMatch, IDeviceInfoManager device, int memoryMb)
    {
        int maxGraphics = (int)device.GetMaxGraphicsLevel();
        return row.MatchKey switch
        {
            SettingsKey.Graphics => isMatch && memoryMb < SmallMemoryMb ? Math.Min(maxGraphics, 1) : maxGraphics,
            SettingsKey.HighFrameRate => device.GetMaxFrameRateLevel((EGraphicsLevel)maxGraphics) == 0 ? -1 : 1,

            // Where the processor draws, it smooths in one way only.
            SettingsKey.TAAQuality when Gl.IsSoftware => -1,
            SettingsKey.Shadows => (int)device.DevicePerformanceLevel < HighLevels ? -1 : 1,
            _ => row.Choices.Length - 1,
        };
    }

    /// <param name="HallKey">None: only matches have it.</param>
    /// <param name="Choices">Terms of the values from 0 on.</param>
    public sealed record Row(string Title, string? HallKey, string MatchKey, string[] Choices, Action<IDeviceInfoManager, SceneEnum, int> Apply);
}
