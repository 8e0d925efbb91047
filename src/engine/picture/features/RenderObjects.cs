namespace Tovan.Engine.Picture;

/// <summary>Draws the things on some layers once more with another material, as a silhouette or a glow for example.</summary>
public class RenderObjects : ScreenFeature
{
    public int LayerMask { get; set; }

    public Material? OverrideMaterial { get; set; }

    public override Material? MaterialFor(Camera camera) => null;

    public override void AddRenderPasses(Camera camera, SceneView view, DrawQueue queue)
    {
        if (!OverrideMaterial)
        {
            return;
        }

        foreach (MeshRenderer renderer in MeshRenderer.All)
        {
            if ((LayerMask & (1 << renderer.SceneObject.Layer)) == 0 || !renderer.Mesh || !view.Sees(renderer.Bounds))
            {
                continue;
            }

            for (int part = 0; part < renderer.Mesh.SubMeshCount; part++)
            {
                queue.AddCopies(renderer.Mesh, part, OverrideMaterial, 1)[0] = new Instance(renderer.Transform.LocalToWorld, new System.Numerics.Vector4(renderer.LinearTint, renderer.SunReach));
            }
        }
    }
}
