using Tovan.Core.Utils;
using Tovan.Vantorra.DeviceInfo;
using Tovan.Vantorra.LogicDefines.Enums;
using static Tovan.Vantorra.LogicDefines.Enums.EDevicePerformanceLevel;

namespace Tovan.Vantorra.Services.Tests.Devices;

/// <summary>A device is judged by its chip, and by its memory where nobody knows the chip.</summary>
public sealed class GradeTests
{
    [Theory]
    [InlineData("Adreno (TM) 510", VeryLow)]
    [InlineData("Adreno (TM) 539", Low)]
    [InlineData("Adreno (TM) 599", Medium)]
    [InlineData("Adreno (TM) 610", VeryLow)]
    [InlineData("Adreno (TM) 618", Medium)]
    [InlineData("Adreno (TM) 619", VeryLow)]
    [InlineData("Adreno (TM) 630", Medium)]
    [InlineData("Adreno (TM) 650", High)]
    [InlineData("Adreno (TM) 725", VeryHigh)]
    [InlineData("Adreno (TM) 730", High)]
    [InlineData("Adreno (TM) 740", Ultra)]
    [InlineData("Mali-T880", VeryLow)]
    [InlineData("Mali-400 MP", VeryLow)]
    [InlineData("Mali-G57 MC2", VeryLow)]
    [InlineData("Mali-G68", Low)]
    [InlineData("Mali-G77", Medium)]
    [InlineData("Mali-G310", High)]
    [InlineData("Mali-G610", VeryHigh)]
    [InlineData("Mali-G715", Ultra)]
    [InlineData("Mali", Low)]
    [InlineData("PowerVR Rogue GE8320", Low)]
    [InlineData("PowerVR SGX 544", VeryLow)]
    [InlineData("PowerVR Rogue GX6250", VeryLow)]
    [InlineData("GeForce RTX", High)]
    [InlineData("MuMu GL", VeryHigh)]
    public void Android_phones_by_chip(string chip, EDevicePerformanceLevel grade) => Assert.Equal(grade, Grade(new() { Platform = ERuntimePlatform.Android, GraphicsName = chip }));

    [Theory]
    [InlineData(9001, "", VeryHigh)]
    [InlineData(9000, "", High)]
    [InlineData(7000, "", Medium)]
    [InlineData(3499, "", VeryLow)]
    [InlineData(5200, "ARMv7", VeryLow)]
    [InlineData(5201, "ARMv7", VeryHigh)]
    public void Android_phones_by_memory(int megabytes, string processor, EDevicePerformanceLevel grade) =>
        Assert.Equal(grade, Grade(new() { Platform = ERuntimePlatform.Android, GraphicsName = "Xclipse 920", SystemMemoryMb = megabytes, ProcessorType = processor }));

    [Theory]
    [InlineData("Apple A11 GPU", VeryLow)]
    [InlineData("Apple A12 GPU", Medium)]
    [InlineData("Apple A13 GPU", High)]
    [InlineData("Apple A15 GPU", VeryHigh)]
    [InlineData("Apple A16 GPU", Ultra)]
    [InlineData("Apple M1", Ultra)]
    [InlineData("Apple GPU", VeryHigh)]
    public void Apple_devices_by_chip(string chip, EDevicePerformanceLevel grade) => Assert.Equal(grade, Grade(new() { Platform = ERuntimePlatform.iOS, GraphicsName = chip }));

    [Fact]
    public void A_desktop_is_as_good_as_it_gets_unless_it_lacks_something()
    {
        DeviceFacts desktop = new() { Platform = ERuntimePlatform.Linux, GraphicsName = "Anything" };
        Assert.Equal(Ultra, Grade(desktop));
        Assert.Equal(Ultra, Grade(new()));
        Assert.Equal(VeryLow, Grade(desktop with { GraphicsName = "llvmpipe (LLVM 15.0.6, 256 bits)" }));
        Assert.Equal(VeryLow, Grade(desktop with { SupportsCompute = false }));
        Assert.Equal(VeryLow, Grade(desktop with { ShaderLevel = 45 }));
    }

    [Theory]
    [InlineData("Mesa Intel(R) HD Graphics 3000 (SNB GT2)", true)]
    [InlineData("Intel(R) UHD Graphics 620", true)]
    [InlineData("Mesa Intel(R) Arc(tm) A770 Graphics (DG2)", false)]
    [InlineData("AMD Radeon Graphics (radeonsi, renoir, LLVM 15.0.7, DRM 3.54)", true)]
    [InlineData("AMD Radeon Vega 8 Graphics (radeonsi, raven)", true)]
    [InlineData("AMD Radeon(TM) 780M", true)]
    [InlineData("AMD Radeon RX 6700 XT (radeonsi, navi22)", false)]
    [InlineData("AMD Radeon RX Vega 56 (radeonsi, vega10)", false)]
    [InlineData("NVIDIA GeForce RTX 3060/PCIe/SSE2", false)]
    public void Chips_inside_the_processor_begin_more_modestly(string chip, bool isWeak) =>
        Assert.Equal(isWeak, DeviceGrader.IsWeakDesktopCard(new() { Platform = ERuntimePlatform.Linux, GraphicsName = chip }));

    private static EDevicePerformanceLevel Grade(DeviceFacts device) => DeviceGrader.GetPerformanceLevel(device);
}
