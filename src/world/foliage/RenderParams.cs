using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>How copies of a mesh are drawn.</summary>
public sealed class RenderParams
{
    public Material? Material { get; set; }

    public int Layer { get; set; } = Layers.Default;

    public bool CastsShadow { get; set; } = true;
}
