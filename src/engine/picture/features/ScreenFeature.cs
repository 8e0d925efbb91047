namespace Tovan.Engine.Picture;

/// <summary>A change to the main camera's finished 3D picture, such as a tint or a blur. It is found by its name and type.</summary>
public abstract class ScreenFeature : EngineObject
{
    public bool IsActive { get; set; } = true;

    /// <summary>Gets a copy of the picture after this change, for changes that build on the frame before.</summary>
    public virtual RenderTexture? Memory => null;

    /// <summary>Adds things to what a camera sees, before it is drawn.</summary>
    public virtual void AddRenderPasses(Camera camera, SceneView view, DrawQueue queue)
    {
    }

    /// <summary>Asked for each camera and frame; null leaves the picture as it is.</summary>
    /// <remarks>The shader reads the picture so far as uPicture and its depth as uDepth, and covers the whole of it.</remarks>
    public abstract Material? MaterialFor(Camera camera);
}
