using Tovan.Core.Utils;
using Tovan.Engine;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>What a device tells of itself, as far as its grade depends on it. Whatever is not set is that of this device.</summary>
internal sealed record DeviceFacts
{
    public ERuntimePlatform Platform { get; init; } = PlatformUtil.GetRuntimePlatform();

    public string GraphicsName { get; init; } = Device.GraphicsName;

    public string Model { get; init; } = Device.Model;

    public string ProcessorType { get; init; } = Device.ProcessorType;

    public int SystemMemoryMb { get; init; } = Device.SystemMemoryMb;

    public int GraphicsMemoryMb { get; init; } = Device.GraphicsMemoryMb;

    /// <summary>Ten times the shader model.</summary>
    public int ShaderLevel { get; init; } = Device.ShaderLevel;

    public bool SupportsInstancing { get; init; } = Device.SupportsInstancing;

    public bool SupportsCompute { get; init; } = Device.SupportsCompute;
}
