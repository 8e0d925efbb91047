using Tovan.Engine;
using Tovan.Vantorra.DeviceInfo;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Stage;

/// <summary>The game's own graphics settings, with every level on any machine: what players get differs from the bare quality levels in shadows, dust, plants and size. SHADOWS=1 draws those of a strong machine.</summary>
public static class ChosenGraphics
{
    /// <summary>The level that LEVEL wants, 0 to 5.</summary>
    public static EGraphicsLevel Wanted { get; } = (EGraphicsLevel)int.Parse(Environment.GetEnvironmentVariable("LEVEL") ?? "3");

    /// <summary>For the match that is shown, or for the hall and all that belongs to it.</summary>
    public static void Set(EGraphicsLevel level, SceneEnum scene = SceneEnum.Game)
    {
        IDeviceInfoManager device = Kernel.Inst.GetModule<IDeviceInfoManager>()!;
        if (device.GetGraphicsLevel(scene) == level)
        {
            return;
        }

        foreach (DevicePerformanceLevelConfig grade in Assets.Load<GraphicsSettingsConfig>(DeviceInfoConst.DevicePerformanceLevelConfigFilePath)!.DevicePerformanceLevels.Values)
        {
            grade.MaxGraphicsLevel = EGraphicsLevel.ExtremeHDR;
        }

        device.SetAutoGraphicsLevel(false);
        device.SetGraphicsLevel(scene, level);
        if (Environment.GetEnvironmentVariable("SHADOWS") is not null)
        {
            device.SetShadowEnabled(scene, true);
        }
    }
}
