using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Paints the ground's pages as finely as the picture is drawn.</summary>
public sealed class ResolutionScaler : Component
{
    /// <summary>The side must halve evenly for the coarser copies.</summary>
    private const int Step = 16;

    private int _full;

    protected override void OnCreated()
    {
        _full = GetComponent<RuntimeVirtualTexture>()!.TextureResolution;
        Quality.NumberChanged += OnQualityChanged;
        SetScale();
    }

    protected override void OnDestroyed() => Quality.NumberChanged -= OnQualityChanged;

    private void OnQualityChanged(int before, int now) => SetScale();

    private void SetScale()
    {
        float wanted = Quality.Current.RenderScale * WorldRenderer.RenderScale * _full;
        GetComponent<RuntimeVirtualTexture>()!.TextureResolution = Math.Max(Step, (int)wanted / Step * Step);
    }
}
