using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The gears between engine and wheels.</summary>
[ContentRecord]
public sealed class GearboxConfig
{
    public float ChangeUpGearTime = 0.3f;
    public float ChangeDownGearTime = 0.2f;
    public bool AutomaticGearBox = true;

    /// <summary>Of the forward gears, first gear first.</summary>
    public List<float> GearsRatio = [];

    /// <summary>Multiplies all of them.</summary>
    public float MainRatio;

    public bool HasRGear = true;

    /// <summary>A positive number.</summary>
    public float ReversGearRatio;

    public void Copy(GearboxConfig c) => ConfigCopy.Into(this, c);
}
