using SceneToolkit;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>The graphics levels as content: what each grade of device may use, and what each level switches in the hall and in matches.</summary>
public sealed class GraphicsSettingsConfig : DataAsset
{
    public Dictionary<EDevicePerformanceLevel, DevicePerformanceLevelConfig> DevicePerformanceLevels { get; set; } =
        Enum.GetValues<EDevicePerformanceLevel>().ToDictionary(static grade => grade, static _ => new DevicePerformanceLevelConfig());

    public SerializableDictionary<EGraphicsLevel, DeviceGraphicsConfig> graphicsConfigsInHome { get; set; } = [];

    public SerializableDictionary<EGraphicsLevel, DeviceGraphicsConfig> graphicsConfigsInGame { get; set; } = [];

    public DeviceGraphicsConfig Get(EGraphicsLevel level, SceneEnum sceneEnum) => sceneEnum switch
    {
        SceneEnum.Game => graphicsConfigsInGame[level],
        SceneEnum.Home => graphicsConfigsInHome[level],
        _ => throw new ArgumentOutOfRangeException(nameof(sceneEnum)),
    };
}
