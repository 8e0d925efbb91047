namespace Tovan.Vantorra.FoliageRenderSystem;

public static class FoliageRenderConst
{
    public const string ModuleName = "FoliageRenderSystem";

    /// <summary>The most plants that one draw takes.</summary>
    public const int MaxInstancesPerBatch = 1023;
}
