using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>A mark on the ground as somebody has laid it out. What is drawn of it lies in <see cref="PatchDecals"/>, so the object itself stays out of the game.</summary>
public sealed class Decal : Component
{
    private const string EditorOnly = "EditorOnly";

    public int LOD { get; set; } = 512;

    /// <summary>It has a shape, and a material that is made to lie on the ground.</summary>
    public bool IsValid() => GetComponent<MeshRenderer>() is { Mesh: { } mesh, Material: { } material } && mesh && material && material.Shader.StartsWith("decal", StringComparison.Ordinal);

    protected override void OnStarted()
    {
        if (SceneObject.Tag != EditorOnly)
        {
            Kernel.Log.Warning($"{SceneObject.Name} should be [Editor Only]");
        }
    }
}
