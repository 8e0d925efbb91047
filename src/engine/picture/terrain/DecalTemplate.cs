using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>The shape of a mark on the ground; its colours are those of the mesh, times the material's.</summary>
[ContentRecord]
public sealed class DecalTemplate
{
    public Mesh? Mesh { get; set; }

    public Material? Material { get; set; }
}
