using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>How deep a ground lets the body of a car sink.</summary>
[ContentRecord]
public struct CarDownParm
{
    public bool isOn;

    /// <summary>How much of the speed into the ground counts for the time that sinking takes.</summary>
    public float velocityAttenuation;

    /// <summary>Metres, negative for down.</summary>
    public float H;
}
