using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One arrow of the line on the ground.</summary>
internal sealed class CellData(MeshRenderer render)
{
    public MeshRenderer render { get; } = render;

    public Transform transform { get; } = render.Transform;

    /// <summary>As the way lies; what is seen is tilted against it.</summary>
    public Quaternion rot { get; set; }

    /// <summary>The share of fading and tilting that it shows; -1 as long as it shows none.</summary>
    public float Shown { get; set; } = -1;
}
