using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Draws things once more for the main camera only: mirrors and portraits leave them out.</summary>
public sealed class CustomRenderObjects : RenderObjects
{
    public override void AddRenderPasses(Camera camera, SceneView view, DrawQueue queue)
    {
        if (camera.SceneObject.Tag == "MainCamera")
        {
            base.AddRenderPasses(camera, view, queue);
        }
    }
}
