using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>How a computer driver drives, whatever he is after.</summary>
[ContentRecord]
public sealed class BaseAIConfig
{
    public float MaxSpeedKmh { get; set; } = 80;

    /// <summary>Of the steering that leads straight to the aim.</summary>
    public float SetSteerAngleMultiplayer { get; set; } = 1;

    /// <summary>Metres ahead of the car at which he aims …</summary>
    public float OffsetToTargetPoint { get; set; } = 5;

    /// <summary>… and more for each m/s.</summary>
    public float SpeedFactorToTargetPoint { get; set; } = 0.5f;

    /// <summary>Degrees off his heading from which he slows down to turn.</summary>
    public float LookAngleSpeedFactor { get; set; } = 30;

    /// <summary>Seconds without headway until he backs out.</summary>
    public float ReverseWaitTime { get; set; } = 4;

    public float ReverseTime { get; set; } = 2;

    /// <summary>Stuck again within these seconds he is carried back.</summary>
    public float BetweenReverseTimeForReset { get; set; } = 6;

    /// <summary>Seconds at least between two falls out of the world that he is fetched back from.</summary>
    public float ResetForFallDownIntervalS { get; set; } = 10;
}
