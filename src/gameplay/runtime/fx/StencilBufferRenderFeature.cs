using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Marks moving things for smoothing over several frames. This renderer takes several looks within one frame, so there is nothing to mark.</summary>
public sealed class StencilBufferRenderFeature : ScreenFeature
{
    /// <summary>One for each kind of thing that would be marked.</summary>
    public List<Material> materials { get; set; } = [];

    public override Material? MaterialFor(Camera camera) => null;
}
