namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Who decides from where on plants are thinned out.</summary>
public enum DistanceMode
{
    UseQualitySettings = 0,
    Manual = 1,
}
