using System.Runtime.InteropServices;

namespace Tovan.Engine.Motion;

/// <summary>A point that a <see cref="Curve"/> runs through, and how it comes in and goes out.</summary>
/// <param name="InTangent">Value per unit of time, arriving. Infinite: the value jumps.</param>
/// <param name="OutTangent">Value per unit of time, leaving.</param>
[StructLayout(LayoutKind.Auto)]
public readonly record struct CurveKey(float Time, float Value, float InTangent = 0, float OutTangent = 0)
{
    /// <summary>The weight of a tangent without one of its own.</summary>
    public const float PlainWeight = 1 / 3f;

    /// <summary>How far the arriving tangent reaches back, as a share of the time since the key before; 0 to 1.</summary>
    public float InWeight { get; init; } = PlainWeight;

    /// <summary>How far the leaving tangent reaches, as a share of the time to the next key; 0 to 1.</summary>
    public float OutWeight { get; init; } = PlainWeight;
}
