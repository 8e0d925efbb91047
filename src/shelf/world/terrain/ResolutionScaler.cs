using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Makes the ground's pages as fine as the picture is, in whole blocks where they are packed.</summary>
public sealed class ResolutionScaler : Component
{
    protected override void OnCreated() => SetScale();

    private void SetScale()
    {
        if (GetComponent<RuntimeVirtualTexture>() is { CompressTexture: true } pages)
        {
            float wanted = Quality.Current.RenderScale * WorldRenderer.RenderScale * pages.TextureResolution;
            pages.TextureResolution = (int)MathF.Round(wanted - (wanted % GPUTextureCompressor.BlockSide));
        }
    }
}
