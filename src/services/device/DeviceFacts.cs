using Tovan.Core.Utils;
using Tovan.Engine;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>What a device tells of itself, as far as its grade depends on it.</summary>
internal sealed record DeviceFacts
{
    public required ERuntimePlatform Platform { get; init; }

    public required string GraphicsName { get; init; }

    public string Model { get; init; } = "";

    public string ProcessorType { get; init; } = "";

    public int SystemMemoryMb { get; init; } = 8192;

    public int GraphicsMemoryMb { get; init; } = 2048;

    /// <summary>Ten times the shader model.</summary>
    public int ShaderLevel { get; init; } = 50;

    public bool SupportsInstancing { get; init; } = true;

    public bool SupportsCompute { get; init; } = true;

    public static DeviceFacts OfThisDevice() => new()
    {
        Platform = PlatformUtil.GetRuntimePlatform(),
        GraphicsName = Device.GraphicsName,
        Model = Device.Model,
        ProcessorType = Device.ProcessorType,
        SystemMemoryMb = Device.SystemMemoryMb,
        GraphicsMemoryMb = Device.GraphicsMemoryMb,
        ShaderLevel = Device.ShaderLevel,
        SupportsInstancing = Device.SupportsInstancing,
        SupportsCompute = Device.SupportsCompute,
    };
}
