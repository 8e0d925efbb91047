using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Looks from one place on the car after the other.</summary>
[ContentRecord]
public sealed class CameraData_Observer : CameraData
{
    /// <summary>Seconds at each place.</summary>
    public float observerTime;
}
