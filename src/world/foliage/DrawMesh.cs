using Tovan.Engine.Picture;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>One mesh of a template as it is drawn in this frame.</summary>
public sealed class DrawMesh(MeshRenderer renderer, Material?[] materials, RenderParams renderParams)
{
    public readonly Mesh? mesh = renderer.Mesh;

    /// <summary>One for each part of the mesh.</summary>
    public readonly Material?[] materials = materials;

    public readonly RenderParams renderParams = new() { Material = renderParams.Material, Layer = renderer.SceneObject.Layer, CastsShadow = renderer.CastsShadow };
}
