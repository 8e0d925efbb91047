using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Small habits of a model.</summary>
[ContentRecord]
public sealed class CarConfig
{
    /// <summary>Degrees that the steering wheel turns at full lock.</summary>
    public float SteerWheelMaxAngle;

    public bool StartEngineInAwake;

    /// <summary>Seconds.</summary>
    public float StartEngineDelay;

    /// <summary>Share of the best slip above which a driven wheel counts as slipping.</summary>
    public float SlippingThreshold;
}
