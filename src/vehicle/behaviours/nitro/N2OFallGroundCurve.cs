using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.Car;

/// <summary>What a good landing is worth.</summary>
public sealed class N2OFallGroundCurve : DataAsset
{
    /// <summary>m/s² over the share of the top speed.</summary>
    public Curve curve = new();

    /// <summary>km/h.</summary>
    public float speedMax;

    /// <summary>Seconds.</summary>
    public float time;
}
