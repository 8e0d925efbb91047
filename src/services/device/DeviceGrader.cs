using System.Text.RegularExpressions;
using Tovan.Core.Utils;
using Tovan.Engine.Drawing;
using Tovan.Vantorra.LogicDefines.Enums;
using static Tovan.Vantorra.LogicDefines.Enums.EDevicePerformanceLevel;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>Sorts a device into one of six grades by its graphics chip and memory.</summary>
internal static partial class DeviceGrader
{
    private const int GraphicsShaderLevelLowerBound = 45;
    private const int AndroidGraphicsMemorySizeLowerBound = 513;
    private const int LeastMemoryMb = 3500;

    /// <summary>Each row holds up to and with its number, the first that fits counts.</summary>
    private static readonly (int Last, EDevicePerformanceLevel Grade)[] s_adreno =
    [
        (510, VeryLow), (539, Low), (599, Medium), (610, VeryLow), (618, Medium), (619, VeryLow), (630, Medium), (674, High), (729, VeryHigh), (730, High), (int.MaxValue, Ultra),
    ];

    private static readonly (int Last, EDevicePerformanceLevel Grade)[] s_mali = [(99, Medium), (499, High), (699, VeryHigh), (int.MaxValue, Ultra)];

    private static readonly (int Last, EDevicePerformanceLevel Grade)[] s_apple = [(11, VeryLow), (12, Medium), (13, High), (15, VeryHigh), (int.MaxValue, Ultra)];

    public static EDevicePerformanceLevel GetPerformanceLevel(DeviceFacts device)
    {
        if (Gl.IsNoCard(device.GraphicsName) || !device.SupportsInstancing || !device.SupportsCompute || device.ShaderLevel <= GraphicsShaderLevelLowerBound || device.SystemMemoryMb < LeastMemoryMb)
        {
            return VeryLow;
        }

        return device.Platform switch
        {
            ERuntimePlatform.iOS => CheckAppleGPU(device.GraphicsName),
            ERuntimePlatform.NSwitch => Medium,
            ERuntimePlatform.Android => GradeAndroid(device),
            _ => Ultra,
        };
    }

    /// <summary>Desktops are all of one grade, yet a chip inside the processor draws a tenth of what a card does.</summary>
    public static bool IsWeakDesktopCard(DeviceFacts device) =>
        device.Platform is not (ERuntimePlatform.iOS or ERuntimePlatform.Android or ERuntimePlatform.NSwitch) && InsideProcessor().IsMatch(device.GraphicsName);

    private static EDevicePerformanceLevel GradeAndroid(DeviceFacts device)
    {
        string chip = device.GraphicsName;
        if (device.GraphicsMemoryMb < AndroidGraphicsMemorySizeLowerBound)
        {
            return VeryLow;
        }

        // Desktop chips mean that the phone is an emulator.
        if (chip.Contains("GeForce", StringComparison.Ordinal) || chip.Contains("Radeon", StringComparison.Ordinal))
        {
            return High;
        }

        if (chip.StartsWith("MuMu", StringComparison.Ordinal) || device.Model.EndsWith("MuMu", StringComparison.Ordinal))
        {
            return VeryHigh;
        }

        if (device.ProcessorType.Contains("ARMv7", StringComparison.Ordinal))
        {
            return device.SystemMemoryMb > 5200 ? VeryHigh : VeryLow;
        }

        return CheckAdrenoGPU(chip) ?? CheckMaliGPU(chip) ?? CheckPowerVRGPU(chip) ?? device.SystemMemoryMb switch
        {
            > 9000 => VeryHigh,
            > 7000 => High,
            _ => Medium,
        };
    }

    /// <summary>Null for another maker's chip.</summary>
    private static EDevicePerformanceLevel? CheckAdrenoGPU(string chip) => Number(Adreno(), chip) is { } number ? Find(s_adreno, number) : null;

    private static EDevicePerformanceLevel? CheckMaliGPU(string chip)
    {
        if (!chip.Contains("Mali", StringComparison.Ordinal))
        {
            return null;
        }

        if (MaliOld().IsMatch(chip))
        {
            return VeryLow;
        }

        return Number(MaliG(), chip) switch
        {
            null => Low,
            31 or 55 or 57 or 71 or 72 => VeryLow,
            52 or 68 or 76 => Low,
            { } number => Find(s_mali, number),
        };
    }

    private static EDevicePerformanceLevel? CheckPowerVRGPU(string chip)
    {
        if (!chip.Contains("PowerVR", StringComparison.Ordinal))
        {
            return null;
        }

        return !PowerVrOld().IsMatch(chip) && PowerVrNew().IsMatch(chip) ? Low : VeryLow;
    }

    private static EDevicePerformanceLevel CheckAppleGPU(string chip) =>
        Number(AppleA(), chip) is { } number ? Find(s_apple, number) : AppleM().IsMatch(chip) ? Ultra : VeryHigh;

    private static EDevicePerformanceLevel Find((int Last, EDevicePerformanceLevel Grade)[] table, int number) => Array.Find(table, row => number <= row.Last).Grade;

    /// <summary>A number too long to read stands for a chip of the far future.</summary>
    private static int? Number(Regex pattern, string chip) =>
        pattern.Match(chip) is { Success: true } match ? int.TryParse(match.Groups[1].ValueSpan, out int number) ? number : int.MaxValue : null;

    /// <summary>Intel's but for the cards Arc A and B, AMD's without a card's number, and those of small boards and laptops with a phone's chip.</summary>
    [GeneratedRegex(@"Intel(?!.*Arc\S* [AB][0-9])|Radeon(\(TM\)|\(tm\))?( Vega [0-9]+| R[2-7])? Graphics|Radeon.* [0-9]{3}M\b|Adreno|Mali|V3D|Tegra")]
    private static partial Regex InsideProcessor();

    [GeneratedRegex(@"Adreno\D*([0-9]+)")]
    private static partial Regex Adreno();

    [GeneratedRegex("Mali-T?[0-9]+")]
    private static partial Regex MaliOld();

    [GeneratedRegex("Mali-G([0-9]+)")]
    private static partial Regex MaliG();

    [GeneratedRegex(@"PowerVR\D*(SGX|GX|G)[0-9]+")]
    private static partial Regex PowerVrOld();

    [GeneratedRegex(@"PowerVR\D*(GE|GM)[0-9]+")]
    private static partial Regex PowerVrNew();

    [GeneratedRegex("Apple A([0-9]+)")]
    private static partial Regex AppleA();

    [GeneratedRegex("Apple M[0-9]+")]
    private static partial Regex AppleM();
}
