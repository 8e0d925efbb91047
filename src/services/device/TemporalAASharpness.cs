namespace Tovan.Vantorra.DeviceInfo;

/// <summary>The sharpening that a graphics level starts with; the numbers are those of the player's setting.</summary>
public enum TemporalAASharpness : byte
{
    None = 0,
    Low = 1,
    Medium = 2,
    High = 3,
    VeryHigh = 4,
}
