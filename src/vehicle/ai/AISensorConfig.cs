using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>How a computer driver looks out for what stands and drives about him.</summary>
[ContentRecord]
public sealed class AISensorConfig
{
    /// <summary>Metres that he looks ahead at least …</summary>
    public float ObstacleHitDistance { get; set; } = 15;

    /// <summary>… and as far as he comes in these seconds.</summary>
    public float ObstacleHitSeconds { get; set; } = 1.1f;

    /// <summary>Metres above the car's origin.</summary>
    public float HitPointHeight { get; set; } = 0.6f;

    /// <summary>Metres outside the car's flanks, ahead and beside.</summary>
    public float OffsetForMainHitPoints { get; set; } = 0.7f;

    public float OffsetForAdditionalHitPoints { get; set; } = 1.2f;

    /// <summary>By how much the two outer looks ahead meet, for each metre.</summary>
    public float OffsetForMainHitDirections { get; set; } = 0.03f;

    /// <summary>Seconds from one look to the next.</summary>
    public float MainHitDelayTime { get; set; } = 0.1f;

    public float ObstacleAvoidingSpeedKmh { get; set; } = 20;
}
