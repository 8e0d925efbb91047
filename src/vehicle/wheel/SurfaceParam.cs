using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>How one ground holds one kind of tyre, and how it slows it.</summary>
[ContentRecord]
public struct SurfaceParam
{
    /// <summary>Multiplies the tyre's own grip.</summary>
    public Vector2YX Stiffness;

    public Vector2YX WaterStiffness;

    /// <summary>N·m·s against the wheel's spin.</summary>
    public float DampingRate;

    /// <summary>Added as the wheel sinks in by its diameter.</summary>
    public float DampingRateMult;

    public float WaterDampingRateMult;

    /// <summary>Drag of the body, added as the wheel sinks in by its diameter.</summary>
    public float WheelDragMult;

    public float BodyTcs;
}
