namespace Tovan.Vantorra.DeviceInfo;

/// <summary>The smoothing that a graphics level starts with; the numbers are those of the player's setting.</summary>
public enum TemporalAAQuality : byte
{
    VeryLow = 0,
    Low = 1,
    Medium = 2,
    High = 3,
    VeryHigh = 4,
}
