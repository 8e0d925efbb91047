namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Names and limits that all parts of the plants' drawing share.</summary>
public static class FoliageRenderConst
{
    public const string ModuleName = "FoliageRenderSystem";

    /// <summary>The most plants that one draw takes.</summary>
    public const int MaxInstancesPerBatch = 1023;
}
