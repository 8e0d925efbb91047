using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What water does to a wheel.</summary>
[ContentRecord]
public struct WheelParam
{
    /// <summary>Drag of the body, added as the wheel lies in water by its diameter.</summary>
    public float WaterDragMult;

    /// <summary>Share of the traction control that is left in water.</summary>
    public float WaterBodyTcsMult;
}
