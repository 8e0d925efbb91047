using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The untuned car, for those who make up for a tuning.</summary>
[ContentRecord]
public sealed class WheelTuningOffset
{
    public float FrontRadius = 0.3f;
    public float BackRadius = 0.3f;
    public float OffsetHeight;

    /// <summary>Radians.</summary>
    public float OffsetAngle;

    public void CopyFrom(WheelTuningOffset source) =>
        (FrontRadius, BackRadius, OffsetHeight, OffsetAngle) = (source.FrontRadius, source.BackRadius, source.OffsetHeight, source.OffsetAngle);
}
