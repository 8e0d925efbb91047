using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Draws all patches below its object with one material, whatever pages they have.</summary>
[CallbackOrder(Late = 70)]
public sealed class TerrainRenderer : Component
{
    public string Shader { get; set; } = "layers";

    public Material? Material { get; private set; }

    protected override void OnStarted() => Material = new Material(Shader);

    protected override void OnLateFrame() => SetMaterials();

    private void SetMaterials()
    {
        foreach (MeshRenderer patch in SceneObject.GetComponentsInChildren<MeshRenderer>())
        {
            patch.Material = Material;
        }
    }
}
