namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>How far plants are drawn, in metres. All providers share one of these, so a change holds for all at once.</summary>
public sealed class DrawOptions
{
    public DistanceMode distanceMode = DistanceMode.UseQualitySettings;

    /// <summary>Up to here every plant is drawn.</summary>
    public float sparseNearDistance = 64;

    /// <summary>Up to here every second one, beyond it every fourth.</summary>
    public float sparseFarDistance = 128;

    public float maxDrawDistance = 256;

    public DrawOptions()
    {
    }

    public DrawOptions(DrawOptions other)
    {
        distanceMode = other.distanceMode;
        sparseNearDistance = other.sparseNearDistance;
        sparseFarDistance = other.sparseFarDistance;
        maxDrawDistance = other.maxDrawDistance;
    }
}
