using System.Numerics;
using Tovan.Engine;

namespace Tovan.Terrain;

/// <summary>How one layer of the ground lies on the land.</summary>
[ContentRecord]
public sealed class LayerRuntimeProperty
{
    /// <summary>Repetitions for a metre along x and z.</summary>
    public Vector4 Tiling { get; set; } = new(1, 1, 0, 0);

    /// <summary>Of the border to the next layer, 0 to 1.</summary>
    public float Softness { get; set; } = 0.5f;

    public float HeightBlendScale { get; set; } = 1;

    public float HeightBlendSharpness { get; set; } = 1;
}
